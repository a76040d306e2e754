/** Browsers hold on to what is in view while rows come in. Holding on to the end, they would scroll to each new end, and so ask for every page by themselves. */
export const listEnd = { overflowAnchor: 'none' };
