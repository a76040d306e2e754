/** On the phone, new rows above the end of a list never move it. */
export const listEnd = {};
