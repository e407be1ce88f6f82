/**
 * Holds the text styles of the design in one table, keyed by the role of the text. The table is
 * checked against this shape but keeps its own literal keys, from which the type of the style
 * names is taken, so a new row is at once a valid name. It is then exported under the wider shape,
 * which lets a reader ask any style for its optional fields.
 */
type TextStyle = {
  size: number;
  /**
   * In the same unit as `size`, not a factor of it: `body` sets 14.5 on 22. No row goes below its
   * size, and `display.xl` is the tightest with 44 on 44.
   */
  lineHeight: number;
  weight: '300' | '400' | '500' | '600' | '700';
  /**
   * Zero in most rows. The styles in capitals and the two for codes are spaced out, up to 10 in
   * `code.lg`.
   */
  tracking: number;
  /** Figures of one width, so that a changing number doesn't jump. */
  tabular?: boolean;
  upper?: boolean;
};

/**
 * `satisfies` rejects a row with a missing field or an unlisted weight, yet keeps the keys exact.
 * Annotating the constant as a Record of strings would turn `DTextStyle` into plain `string`, and
 * a misspelt style name would compile.
 */
const styles = {
  'display.xl': { size: 44, lineHeight: 44, weight: '300', tracking: 0 },
  'display.hero': { size: 38, lineHeight: 41, weight: '300', tracking: 0 },
  'display.lg': { size: 36, lineHeight: 38, weight: '300', tracking: 0 },
  'display.md': { size: 30, lineHeight: 32, weight: '300', tracking: 0 },
  'display.figure': { size: 48, lineHeight: 52, weight: '600', tracking: 0 },
  'title.circle': { size: 30, lineHeight: 34, weight: '600', tracking: 0 },
  'title.screen': { size: 27, lineHeight: 30, weight: '600', tracking: 0 },
  'title.sheet': { size: 24, lineHeight: 28, weight: '600', tracking: 0 },
  'title.header': { size: 22, lineHeight: 26, weight: '600', tracking: 0 },
  'card.lg': { size: 21, lineHeight: 26, weight: '600', tracking: 0 },
  section: { size: 20, lineHeight: 24, weight: '600', tracking: 0 },
  'card.title': { size: 17, lineHeight: 22, weight: '600', tracking: 0 },
  'figure.lg': { size: 34, lineHeight: 38, weight: '600', tracking: 0, tabular: true },
  figure: { size: 22, lineHeight: 26, weight: '600', tracking: 0, tabular: true },
  'figure.sm': { size: 20, lineHeight: 24, weight: '600', tracking: 0, tabular: true },
  name: { size: 16, lineHeight: 21, weight: '500', tracking: 0 },
  'row.title': { size: 15, lineHeight: 20, weight: '500', tracking: 0 },
  'row.strong': { size: 15, lineHeight: 20, weight: '600', tracking: 0 },
  button: { size: 15, lineHeight: 20, weight: '600', tracking: 0 },
  body: { size: 14.5, lineHeight: 22, weight: '400', tracking: 0 },
  bubble: { size: 14, lineHeight: 21, weight: '400', tracking: 0 },
  'body.sm': { size: 13, lineHeight: 20, weight: '400', tracking: 0 },
  label: { size: 13.5, lineHeight: 18, weight: '500', tracking: 0 },
  last: { size: 12.5, lineHeight: 17, weight: '400', tracking: 0 },
  meta: { size: 12, lineHeight: 17, weight: '400', tracking: 0 },
  chip: { size: 11.5, lineHeight: 15, weight: '400', tracking: 0 },
  small: { size: 11, lineHeight: 15, weight: '400', tracking: 0 },
  micro: { size: 10.5, lineHeight: 14, weight: '400', tracking: 0 },
  time: { size: 10, lineHeight: 13, weight: '400', tracking: 0 },
  tab: { size: 9.5, lineHeight: 12, weight: '400', tracking: 0 },
  ring: { size: 9, lineHeight: 11, weight: '400', tracking: 0.6, upper: true },
  kicker: { size: 10, lineHeight: 13, weight: '400', tracking: 1.4, upper: true },
  'kicker.plain': { size: 9, lineHeight: 12, weight: '400', tracking: 0.63, upper: true },
  'kicker.field': { size: 11, lineHeight: 14, weight: '400', tracking: 0.8, upper: true },
  badge: { size: 9.5, lineHeight: 12, weight: '700', tracking: 0 },
  'badge.lg': { size: 10.5, lineHeight: 13, weight: '700', tracking: 0 },
  code: { size: 24, lineHeight: 30, weight: '600', tracking: 1, tabular: true },
  'code.lg': { size: 40, lineHeight: 46, weight: '600', tracking: 10, tabular: true },
  moment: { size: 36, lineHeight: 40, weight: '600', tracking: 0 },
} satisfies Record<string, TextStyle>;

export type DTextStyle = keyof typeof styles;

/**
 * The same object, not a copy. Under the inferred type, `tabular` and `upper` exist only on the
 * rows that set them; here they can be read on every row and are undefined where not set.
 */
export const type: Record<DTextStyle, TextStyle> = styles;
