/** The names under which the phone knows the typeface's two files. */
export const fontFamily = { regular: 'Inter', bold: 'InterBold' };
