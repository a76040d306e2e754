/** The chosen ones after a press on one of them: it joins at the end, or leaves. */
export const toggled = <T>(chosen: readonly T[], one: T): T[] => (chosen.includes(one) ? chosen.filter((other) => other !== one) : [...chosen, one]);
