/** On the phone, lists draw the rows ahead by themselves. */
export {};
