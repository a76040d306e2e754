/** What lies covered or hidden can't be reached: by screen readers on the phone, nor by keyboard and stray touches in browsers. */
export const outOfReach = (isHidden: boolean) => ({
  importantForAccessibility: isHidden ? ('no-hide-descendants' as const) : ('auto' as const),
  inert: isHidden || undefined,
});
