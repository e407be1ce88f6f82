/**
 * Lists the colours of the classic design by role, each with a value for both themes. A palette is
 * the choice of one side of every pair, with the accent entries then exchanged for the chosen
 * accents. Those entries come in two groups of four, base, text, wash and the wash's rule, which
 * match the four fields of an accent in `accents`. Views ask for a role and not for a colour, so
 * they need not know the theme.
 */
export type Theme = 'light' | 'dark';

/**
 * What the classic design can colour. `gold` is the person's accent and `accent.red` the couple's:
 * here they hold plum and garnet, and every palette puts the chosen ones in their place.
 */
export const colours = {
  'bg.page': { light: '#FAF9F6', dark: '#171217' },
  'bg.raised': { light: '#FFFFFF', dark: '#2A1F29' },
  'bg.sunken': { light: '#F0EEE9', dark: '#332833' },
  ink: { light: '#2A1F29', dark: '#473846' },
  'ink.on': { light: '#FFFFFF', dark: '#FFFFFF' },
  'ink.on.muted': { light: '#B6ABB5', dark: '#B7AAB7' },
  'tick.read': { light: '#7DD3FC', dark: '#7DD3FC' },
  'text.primary': { light: '#2A1F29', dark: '#F6F0F6' },
  'text.body': { light: '#382F37', dark: '#E4DBE4' },
  'text.muted': { light: '#5C5968', dark: '#B7AAB7' },
  'text.faint': { light: '#625F6C', dark: '#A191A0' },
  'text.fainter': { light: '#8D8A95', dark: '#897988' },
  rule: { light: '#E8E5DF', dark: 'rgba(255,255,255,0.09)' },
  'rule.strong': { light: '#DAD6CE', dark: 'rgba(255,255,255,0.18)' },
  gold: { light: '#7A3B78', dark: '#D99AD6' },
  'gold.text': { light: '#632F62', dark: '#E2AEDF' },
  'gold.wash': { light: '#F4E7F3', dark: '#2A1729' },
  'gold.wash.rule': { light: '#E2C6E0', dark: 'rgba(217,154,214,0.35)' },
  rust: { light: '#C2410C', dark: '#FB923C' },
  'call.answer': { light: '#15803D', dark: '#16A34A' },
  'call.strip': { light: '#15803D', dark: '#15803D' },
  'call.strip.on': { light: '#FFFFFF', dark: '#FFFFFF' },
  'call.decline': { light: '#DC2626', dark: '#EF4444' },
  'accent.red': { light: '#A8324A', dark: '#F08A9C' },
  'accent.red.text': { light: '#8A2439', dark: '#F49FAE' },
  'accent.red.wash': { light: '#F8E7EA', dark: '#2E161B' },
  'accent.red.wash.rule': { light: '#EDC6CE', dark: 'rgba(240,138,156,0.35)' },
  ember: { light: '#FB923C', dark: '#FB923C' },
  'track.off': { light: '#E8E5DF', dark: '#3D2F3C' },
  scrim: { light: 'rgba(30,27,46,0.42)', dark: 'rgba(0,0,0,0.6)' },
  'block.sage': { light: '#D1FAE5', dark: '#0F2A22' },
  'block.sage.on': { light: '#064E3B', dark: '#D1FAE5' },
  'block.sage.on.muted': { light: '#065F46', dark: '#A7F3D0' },
  'block.sage.kicker': { light: '#047857', dark: '#6EE7B7' },
  'plate.tint': { light: 'rgba(30,27,46,0.05)', dark: 'rgba(255,255,255,0.06)' },
};

/**
 * Follows from the object, so adding or renaming an entry changes what views may ask for. The dots
 * are part of flat names and no nesting: `gold` and `gold.text` are two separate keys, and the
 * second is read as `c['gold.text']`.
 */
export type ColourKey = keyof typeof colours;
