/** The folder of a page, with its last slash. */
export const getFolder = (path: string) => path.slice(0, path.lastIndexOf('/') + 1);

/** Servers may take an encoded slash for the way out of a folder. */
export const isInFolder = (path: string, folder: string) => path.startsWith(folder) && !path.includes('%');
