/** The axis of a battery's charge. */
export const percentAxis = { fixedLeftTickValues: [0, 25, 50, 75, 100], fixedLeftTickLabels: ['0%', '25%', '50%', '75%', '100%'] };

/** One curve for both directions: the sign of a value tells which it is. */
export const nameBySign = (value: number, above: string, below: string, zero: string) => (value > 0 ? above : value < 0 ? below : zero);
