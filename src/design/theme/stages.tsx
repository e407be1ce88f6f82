import type { ReactNode } from 'react';
import { type AccentKey, isAccent, momentGround } from '@/design/tokens/accents';
import { paletteFor } from '@/design/tokens/palette';
import { roomInk, watchInk } from '@/design/tokens/rooms';
import { ThemeContext, useTheme } from './ThemeContext';

type RoomProps = {
  /** The couple's accent, from wherever it came. When it is none, the one that the user chose for couples rooms. */
  shared?: unknown;
  /** The dark stage for watching together. */
  watch?: boolean;
  children: ReactNode;
};

/** Draws everything inside in the couple's colours, in place of the user's own. */
export function CouplesRoom({ shared, watch = false, children }: RoomProps) {
  const around = useTheme();
  const accent = isAccent(shared) ? shared : around.couplesAccent;
  const room = watch
    ? darkStage(accent, accent)
    : { theme: around.theme, c: { ...around.c, ...roomInk(accent, around.theme) } };
  return <ThemeContext value={{ ...around, ...room }}>{children}</ThemeContext>;
}

/** Draws everything inside on a nearly black ground, for moments; turned off, as it is drawn around. */
export function MomentStage({ on = true, children }: { on?: boolean; children: ReactNode }) {
  const around = useTheme();
  const stage = on ? darkStage(around.accent, around.couplesAccent) : null;
  return <ThemeContext value={{ ...around, ...stage }}>{children}</ThemeContext>;
}

/** Draws everything inside in dark colours, in either theme, for what stands over photos. */
export function DarkStage({ children }: { children: ReactNode }) {
  const around = useTheme();
  const c = paletteFor('dark', around.accent, around.couplesAccent);
  return <ThemeContext value={{ ...around, theme: 'dark', c }}>{children}</ThemeContext>;
}

function darkStage(accent: AccentKey, couplesAccent: AccentKey) {
  return { theme: 'dark' as const, c: { ...paletteFor('dark', accent, couplesAccent), ...watchInk(accent) } };
}

/** The plain ground of the user's text moments, in their own accent also inside a couples room. */
export function useMomentGround(): string {
  return momentGround(useTheme().accent);
}
