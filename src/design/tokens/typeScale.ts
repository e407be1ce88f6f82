/**
 * Holds the classic text styles as plain values. classicText looks one up by its variant and hands
 * the values to textStyle, which makes a style once for each combination. `satisfies` checks the
 * shape of the entries but keeps their keys as literals, so TextVariant is a union of names and a
 * misspelt variant doesn't compile.
 */
type TypeStyle = {
  /**
   * classicText passes this by: the font follows from the weight.
   */
  family: 'Geologica';
  /**
   * A string, since face looks weights up as strings; the number 600 would get Regular.
   */
  weight: '400' | '500' | '600';
  size: number;
  lineHeight: number;
  /**
   * In dp, not a share of the size: the 0.63 of "kicker" is 0.07 of its 9.
   */
  letterSpacing: number;
};

/** The classic type scale, in dp. */
export const type = {
  'display.welcome': { family: 'Geologica', weight: '600', size: 34, lineHeight: 37, letterSpacing: -1 },
  'display.hero': { family: 'Geologica', weight: '400', size: 39.5, lineHeight: 44, letterSpacing: -0.99 },
  'display.name': { family: 'Geologica', weight: '400', size: 30, lineHeight: 34, letterSpacing: -0.75 },
  'display.1': { family: 'Geologica', weight: '600', size: 27, lineHeight: 30, letterSpacing: -0.68 },
  'display.2': { family: 'Geologica', weight: '600', size: 18, lineHeight: 22, letterSpacing: -0.27 },
  'display.3': { family: 'Geologica', weight: '600', size: 20, lineHeight: 22, letterSpacing: -0.27 },
  'title.bar': { family: 'Geologica', weight: '600', size: 16, lineHeight: 22, letterSpacing: -0.27 },
  body: { family: 'Geologica', weight: '400', size: 14, lineHeight: 23, letterSpacing: 0 },
  'body.sm': { family: 'Geologica', weight: '400', size: 13, lineHeight: 20, letterSpacing: 0 },
  label: { family: 'Geologica', weight: '500', size: 13.5, lineHeight: 21, letterSpacing: 0 },
  meta: { family: 'Geologica', weight: '400', size: 12, lineHeight: 18.5, letterSpacing: 0 },
  micro: { family: 'Geologica', weight: '400', size: 10.5, lineHeight: 16, letterSpacing: 0 },
  kicker: { family: 'Geologica', weight: '400', size: 9, lineHeight: 14, letterSpacing: 0.63 },
} satisfies Record<string, TypeStyle>;

export type TextVariant = keyof typeof type;
