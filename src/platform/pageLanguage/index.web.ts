/** Browsers choose the shapes and weights of Chinese characters, and the reading voice, by the page's language. */
export function setPageLanguage(language: string) {
  document.documentElement.lang = language;
}
