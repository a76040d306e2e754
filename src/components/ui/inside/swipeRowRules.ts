const ROUND_WIDTH = 60;

/** On each side of a label, as it is measured. */
export const LABEL_PADDING = 16;

/** Widths of the revealed actions; `labelWidths` are measured with their padding and get the same room again. */
export function getActionWidths(count: number, labelWidths: (number | undefined)[], actionWidth: number, nativeLike: boolean): number[] {
  return Array.from({ length: count }, (_, index) => {
    if (nativeLike) return ROUND_WIDTH;
    const label = labelWidths[index];
    return label === undefined ? actionWidth + 2 * LABEL_PADDING : Math.ceil(Math.max(actionWidth, label + 2 * LABEL_PADDING));
  });
}

/** Whether a row is open after a drag. */
export function endsOpen(draggedLeft: boolean, offset: number, velocity: number, revealWidth: number): boolean {
  'worklet';
  return revealWidth > 0 && (draggedLeft || offset < -revealWidth / 2 || velocity < -400);
}
