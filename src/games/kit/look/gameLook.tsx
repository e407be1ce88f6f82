import { type ReactNode, createContext, useContext } from 'react';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Theme } from '@/design/tokens/colours';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { type GmTheme, gmTheme } from './gmTheme';
import { isGarnet } from './isGarnet';
import { type TriviaMode, type TriviaTheme, triviaTheme } from './triviaTheme';

/** The dark palette of a couple's room stands in the light theme too, where its games are light. */
export const gamesTheme = (palette: Pick<Dev2Palette, 'room' | 'theme'>, appTheme: Theme): Theme =>
  palette.room ? appTheme : palette.theme;

export const useGamesTheme = (): Theme => gamesTheme(useDev2(), useTheme().theme);

/** Grounds and styles are kept by their look, so each palette has one of a kind. */
const made = new WeakMap<Dev2Palette, Map<string, unknown>>();

function once<Look>(palette: Dev2Palette, kind: string, make: () => Look): Look {
  const looks = made.get(palette) ?? new Map<string, unknown>();
  made.set(palette, looks);
  if (!looks.has(kind)) looks.set(kind, make());
  return looks.get(kind) as Look;
}

const TriviaContext = createContext<TriviaTheme | null>(null);

function useTriviaOf(mode: TriviaMode, dark: boolean): TriviaTheme {
  const palette = useDev2();
  const light = useGamesTheme() === 'light' && !dark;
  return once(palette, `trivia ${mode} ${light}`, () => triviaTheme(mode, palette, isGarnet(palette), light));
}

type ScopeProps = {
  mode: TriviaMode;
  /** Dark in the light theme too. */
  dark?: boolean;
  children: ReactNode;
};

/** Draws everything inside in the trivia look. */
export function TriviaScope({ mode, dark = false, children }: ScopeProps) {
  return <TriviaContext value={useTriviaOf(mode, dark)}>{children}</TriviaContext>;
}

/** The trivia look; outside every scope that of a circle. */
export function useTrivia(): TriviaTheme {
  const around = useContext(TriviaContext);
  const usual = useTriviaOf('group', false);
  return around ?? usual;
}

/** The look of the board games and tables. */
export function useGM(): GmTheme {
  const palette = useDev2();
  const look = useGamesTheme();
  return once(palette, `gm ${look}`, () => gmTheme(look, palette));
}
