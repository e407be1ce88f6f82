/**
 * The longest side, up to `longest`, at which a video of this size keeps two even sides: many phones can write no others.
 * The compressor works out the other side in single precision and cuts fractions off.
 */
export function evenSize(width: number, height: number, longest: number): number {
  const [short, long] = [Math.min(width, height), Math.max(width, height)];
  const most = Math.min(longest, long);
  for (let size = most - (most % 2); size > most / 2; size -= 2) {
    const other = size === long ? short : Math.trunc(Math.fround(Math.fround(size / long) * short));
    if (other % 2 === 0) return size;
  }
  return longest;
}
