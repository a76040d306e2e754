/** The numbers that the service gives the kinds of messages. */
export const MESSAGE_TYPE = { alarm: 1, system: 2, family: 3, service: 7 } as const;
