/** Words up to this length are shown in one piece; a longer one says more when it breaks than when it is cut. */
const LONGEST_WORD = 14;
const WITHOUT_BLANKS = /[\u3400-\u9fff]/;

/** The lines that a text may fill: on more of them its letters would stay large, and words would break instead. */
export function getFittingLines(text: unknown, most: number): number {
  if (typeof text !== 'string' || WITHOUT_BLANKS.test(text)) return most;
  const words = text.split(/\s+/).filter(Boolean);
  return Math.max(
    1,
    Math.min(
      most,
      words.map(({ length }) => Math.ceil(length / LONGEST_WORD)).reduce((sum, lines) => sum + lines, 0),
    ),
  );
}
