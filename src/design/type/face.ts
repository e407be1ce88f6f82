const faces = new Map<unknown, string>([
  ['100', 'Geologica-Light'],
  ['200', 'Geologica-Light'],
  ['300', 'Geologica-Light'],
  ['500', 'Geologica-Medium'],
  ['600', 'Geologica-SemiBold'],
  ['700', 'Geologica-Bold'],
  ['800', 'Geologica-Bold'],
  ['900', 'Geologica-Bold'],
]);

/** The font of a weight, which is a text. There is one family and no italic, so the others change nothing. */
export function face(_family: unknown, weight: unknown, _italic?: unknown): string {
  return faces.get(weight) ?? 'Geologica-Regular';
}

export function faceOf(weight: unknown): { fontFamily: string } {
  return { fontFamily: face(null, weight) };
}
