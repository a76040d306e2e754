/** Until the files are there, or without them, a browser would take a typeface with serifs. */
export const fontFamily = { regular: 'Inter, sans-serif', bold: 'InterBold, sans-serif' };
