/** The phone knows which language its texts are in. */
export function setPageLanguage(_language: string) {}
