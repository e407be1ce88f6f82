import type { CoupleGameInks } from '@/design/glass/groundColours';
import type { Theme } from '@/design/tokens/colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_GM_DARK, DEV2_GM_LIGHT, DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { isGarnet } from './isGarnet';
import type { HexColours } from './triviaTheme';

type Shade = (a: number) => string;

/** The look of the board games, the tables and the frame around a live game. */
export type GmTheme = CoupleGameInks & {
  /** Text, from titles to what is only there to be found. */
  title: string;
  sub: string;
  name: string;
  quiet: string;
  figure: string;
  colon: string;
  /** The lines of glyphs. */
  stroke: string;
  raised: string;
  rule: string;
  /** A cell of the winning line. */
  lit: string;
  litRule: string;
  shadow: Shade;
  /** The user's marks, and whatever is active. */
  accInk: string;
  /** The other one's marks and discs. */
  oInk: string;
  oFill: string;
  /** An empty hole, and its inner shadow. */
  pit: string;
  pitInset: string;
  you: HexColours;
  other: HexColours;
  btnTop: string;
  onBtn: string;
  /** Voice that is on. */
  live: HexColours;
};

export function gmTheme(look: Theme, p: Dev2Palette): GmTheme {
  const { accent, room } = p;
  const [dark, light] = [DEV2_GM_DARK, DEV2_GM_LIGHT];
  const same = {
    acc: accent.base,
    litRule: rgba(accent.base, 0.5),
    oFill: dark.oInk,
    btnTop: room ? accent.light : accent.lightest,
    onBtn: room ? p.onAccent : DEV2_TRIVIA.onAccent,
    live: { bg: DEV2_TRIVIA.right, fg: DEV2_TRIVIA.rightInk },
  };
  if (look === 'dark') {
    return {
      ...same,
      dark: true,
      page: p.page,
      title: p.text,
      sub: p.body,
      name: p.text,
      quiet: p.muted,
      figure: p.text,
      colon: p.muted,
      over: p.over,
      stroke: p.text,
      raised: p.raised,
      rule: p.hair.base,
      lit: room ? p.chip : p.raised2,
      shadow: (a) => rgba(dark.shadow, a),
      accInk: accent.base,
      oInk: dark.oInk,
      pit: p.pageDeep,
      pitInset: rgba(dark.shadow, 0.4),
      you: { bg: dark.youHex, fg: dark.youHexInk },
      other: { bg: dark.oHex, fg: dark.oInk },
    };
  }
  return {
    ...same,
    dark: false,
    page: light.page,
    title: light.title,
    sub: light.title,
    name: light.name,
    quiet: light.name,
    figure: light.title,
    colon: light.name,
    over: (a) => rgba(light.overlay, a),
    stroke: light.title,
    raised: light.raised,
    rule: room ? light.rule : p.hair.base,
    lit: light.lit,
    shadow: (a) => rgba(light.overlay, a * 0.6),
    accInk: isGarnet(p) ? light.xInk : accent.deep,
    oInk: light.oInk,
    pit: light.pit,
    pitInset: rgba(light.overlay, 0.12),
    you: { bg: light.youHex, fg: light.youHexInk },
    other: { bg: light.oHex, fg: light.oHexInk },
  };
}
