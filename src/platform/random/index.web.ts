/** Browsers bring their own. */
export function installRandomSource() {}
