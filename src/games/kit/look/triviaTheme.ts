import type { TriviaInks } from '@/design/glass/groundColours';
import { DEV2_PLUM } from '@/design/tokens/dev2Colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_GM_LIGHT, DEV2_TRIVIA } from '@/design/tokens/gameColours';

/** Who plays: a circle, or a couple in their room. */
export type TriviaMode = 'group' | 'couple';

/** What a player's hexagon is drawn in: its ground and its letter. */
export type HexColours = { bg: string; fg: string };

type TriviaColour = Exclude<keyof typeof DEV2_TRIVIA, 'couplePage' | 'coupleGlow2' | 'confetti' | 'ttThis'>;

/** The look of trivia, of most party games and of all lobbies. */
export type TriviaTheme = TriviaInks &
  Record<TriviaColour, string> & {
    mode: TriviaMode;
    /** Fills and rims in the accent. */
    acc: string;
    /** Text in the accent, on the page. */
    accT: string;
    /** Text about what is right, on the page. */
    rightT: string;
    /** The top of a primary button, and its whole ground as a gradient. */
    btnTop: string;
    btn: string;
    /** A wash of the accent, as behind what is chosen. */
    soft: string;
    you: HexColours;
    partner: HexColours;
  };

/** `garnet` is a couple's room in its own colour, whose page is darker than its palette says. */
export function triviaTheme(mode: TriviaMode, p: Dev2Palette, garnet: boolean, light = false): TriviaTheme {
  const isCouple = mode === 'couple';
  const { couplePage, coupleGlow2, confetti: _, ttThis: __, ...inks } = DEV2_TRIVIA;
  const { accent } = p;
  const dark: TriviaTheme = {
    ...inks,
    mode,
    light: false,
    page: isCouple && garnet ? couplePage : p.pageDeep,
    glow: isCouple ? p.accentA(0.42) : p.deepA(0.6),
    glow2: !isCouple ? p.violetA(0.28) : garnet ? rgba(coupleGlow2, 0.45) : p.deepA(0.45),
    fade: 0.35,
    w: (a) => rgba(DEV2_TRIVIA.ink, a),
    scrim: rgba(DEV2_TRIVIA.scrim, 0.6),
    acc: accent.base,
    accT: isCouple ? accent.lightest : accent.text,
    rightT: p.success,
    btnTop: accent.lightest,
    btn: `linear-gradient(180deg, ${accent.lightest}, ${accent.base})`,
    soft: rgba(accent.base, isCouple ? 0.2 : 0.18),
    you: { bg: DEV2_PLUM.wash2, fg: DEV2_PLUM.text },
    partner: { bg: p.raised, fg: accent.lightest },
  };
  if (!light) return dark;
  const gm = DEV2_GM_LIGHT;
  return {
    ...dark,
    light: true,
    page: gm.page,
    glow: rgba(accent.base, 0.14),
    glow2: rgba(accent.base, 0.06),
    fade: 0,
    shade: gm.overlay,
    w: (a) => rgba(gm.overlay, a),
    ink: gm.status,
    accT: garnet ? gm.xInk : accent.deep,
    you: { bg: gm.youHex, fg: gm.youHexInk },
    partner: { bg: gm.oHex, fg: gm.oHexInk },
  };
}
