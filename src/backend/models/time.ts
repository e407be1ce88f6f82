/** A time of the backend. The zone may be short, or missing: then it is UTC. */
const TIME = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d(?::\d\d)?)(?:\.(\d+))?(?:Z|([+-]\d\d)(?::?(\d\d))?)?$/i;

/** Microseconds since 1970, the backend's own precision; NaN when the text is no time. */
export function microsOf(text: string | null | undefined): number {
  const [found, day, clock, fraction = '', hours = '+00', minutes = '00'] = TIME.exec(text?.trim() ?? '') ?? [];
  if (found === undefined) return Number.NaN;
  return Date.parse(`${day}T${clock}${hours}:${minutes}`) * 1000 + Number(fraction.slice(0, 6).padEnd(6, '0'));
}

/** Milliseconds since 1970, cut and not rounded; NaN when the text is no time. */
export const timeOf = (text: string | null | undefined): number => Math.floor(microsOf(text) / 1000);
