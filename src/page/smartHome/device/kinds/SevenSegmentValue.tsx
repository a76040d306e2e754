/*
 * Draws a measured value such as "23.5℃" as SVG in the look of a seven-segment display. The text
 * is split into number and unit, the characters are placed from left to right by a running offset,
 * and the drawing is scaled down when it is too wide for the display.
 */
import Svg, { Circle, G, Polygon, Text as SvgText } from 'react-native-svg';
import { litSegments, splitMeasureValue } from './temperatureHumidity';

const INK = '#121716';
const UNLIT = 'rgba(18, 23, 22, 0.08)';
const GAP = 2;
/** The inner width of the display on the picture. */
const MOST_WIDTH = 98;

/** On a cell 28 wide and 48 high. */
const segments = {
  a: '7,1.5 21,1.5 24.5,4 21,6.5 7,6.5 3.5,4',
  b: '24,7 27,10 27,20.5 24,23 21,20.5 21,10',
  c: '24,26 27,28.5 27,39 24,44 21,41.5 21,29',
  d: '7,41.5 21,41.5 24.5,44 21,46.5 7,46.5 3.5,44',
  e: '1,28.5 4,26 7,29 7,41.5 4,44 1,39',
  f: '1,10 4,7 7,10 7,20.5 4,23 1,20.5',
  g: '7,21.5 21,21.5 24.5,24 21,26.5 7,26.5 3.5,24',
};

type GlyphProps = { character: string; x: number; height: number };

function SevenSegmentGlyph({ character, x, height }: GlyphProps) {
  if (character === '.') return <Circle cx={x + 2.6} cy={height - 3.5} r={2.1} fill={INK} />;
  // Characters without a segment pattern are drawn as ordinary text instead of being dropped.
  const lit = litSegments[character];
  if (lit === undefined) {
    return (
      <SvgText x={x} y={height - 5} fontSize={0.72 * height} fontWeight="900" fill={INK}>
        {character}
      </SvgText>
    );
  }
  // The scale comes from the height alone: 36 / 48 = 0.75 makes a cell 21 wide, so `digitWidth`
  // has to keep the ratio of 28 to 48 or the digits drift apart or overlap.
  return (
    <G x={x} scale={height / 48}>
      {Object.entries(segments).map(([name, points]) => (
        <Polygon key={name} points={points} fill={lit.includes(name) ? INK : UNLIT} />
      ))}
    </G>
  );
}

type Props = { value: string; digitWidth: number; digitHeight: number; unitFontSize: number };

/** A measured value as an LCD shows it. */
export function SevenSegmentValue({ value, digitWidth, digitHeight, unitFontSize }: Props) {
  const { numberText, unitText } = splitMeasureValue(value);
  // Left edge of the next character. "23.5" with digits 21 wide lands at 0, 23, 46 and 53.46, as
  // the point takes just 5.46 plus the gap.
  let end = 0;
  const cells = [...numberText].map((character) => {
    const x = end;
    end += (character === '.' ? Math.max(5, 0.26 * digitWidth) : digitWidth) + GAP;
    return { character, x };
  });
  // Takes off the gap after the last character; with no characters that would be -2, hence the
  // lower bound of 0.
  const digitsWidth = Math.max(0, end - GAP);
  const width = digitsWidth + (unitText ? 4 + unitText.length * unitFontSize * 1.3 : 0);
  // Shrinks but never enlarges. "23.5℃" at font size 12 is 94.06 wide and stays as it is, while a
  // leading minus makes it 117.06 and gives a scale of about 0.84. The view box keeps the unscaled
  // size, so digits and unit shrink together.
  const scale = Math.min(1, MOST_WIDTH / width);
  return (
    <Svg width={width * scale} height={(digitHeight + 2) * scale} viewBox={`0 0 ${width} ${digitHeight + 2}`}>
      {cells.map(({ character, x }) => (
        <SevenSegmentGlyph key={x} character={character} x={x} height={digitHeight} />
      ))}
      {unitText !== '' && (
        <SvgText x={digitsWidth + 4} y={digitHeight - 6} fontSize={unitFontSize} fontWeight="900" fill={INK}>
          {unitText}
        </SvgText>
      )}
    </Svg>
  );
}
