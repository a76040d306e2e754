const ROUND_WIDTH = 60;

/** Widths of the revealed actions; a label that has not been measured yet gets its padding only. */
export function getActionWidths(count: number, labelWidths: (number | undefined)[], actionWidth: number, nativeLike: boolean): number[] {
  return Array.from({ length: count }, (_, index) => {
    if (nativeLike) return ROUND_WIDTH;
    const label = labelWidths[index];
    return label === undefined ? actionWidth + 32 : Math.ceil(Math.max(actionWidth, label + 32));
  });
}

/** Whether a row is open after a drag. */
export function endsOpen(draggedLeft: boolean, offset: number, velocity: number, revealWidth: number): boolean {
  'worklet';
  return revealWidth > 0 && (draggedLeft || offset < -revealWidth / 2 || velocity < -400);
}
