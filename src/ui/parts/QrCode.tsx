import { encode } from 'uqr';
import { Drawing } from '../icon';

type Props = {
  value: string;
  /** The side, without any margin: the card around it leaves the room that scanners need. */
  size: number;
  color: string;
};

/** The value as a QR code that survives small damage. Shows nothing for what no QR code can hold. */
export function QrCode({ value, size, color }: Props) {
  const { d, side } = qrOutline(value);
  return <Drawing d={d} size={size} viewBox={`0 0 ${side} ${side}`} fill={color} />;
}

/** The dark modules as an outline in a square of this side. */
export function qrOutline(value: string): { d: string; side: number } {
  try {
    const { data, size } = encode(value, { ecc: 'M', border: 0 });
    return { d: data.map(rowOutline).join(''), side: size };
  } catch {
    return { d: '', side: 1 }; // thousands of letters, or half a character
  }
}

/** Neighbours become one rectangle, so that no light shines between them. */
function rowOutline(row: boolean[], y: number): string {
  const line = row.map((dark) => (dark ? '#' : ' ')).join('');
  return Array.from(line.matchAll(/#+/g), ({ 0: run, index }) => `M${index} ${y}h${run.length}v1h-${run.length}z`).join(
    '',
  );
}
