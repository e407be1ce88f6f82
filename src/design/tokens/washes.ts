/*
 * Describes background gradients for both themes and picks the one to draw. washFor takes an entry
 * by name and returns the colours and stops of the theme, with the angle that both themes share.
 * The call, splash and lock entries are equally dark in both.
 */
import type { Theme } from './colours';

type Wash = {
  /** In degrees. */
  angle: number;
  light: string[];
  /**
   * One for each colour, rising from 0 to 1; the two lists have to stay equally long.
   */
  lightStops: number[];
  dark: string[];
  darkStops: number[];
};

/** The gradients behind whole screens and headers. */
export const wash = {
  header: {
    angle: 168,
    light: ['#F9EBF9', '#F6F2EA', '#FAF9F6'],
    lightStops: [0, 0.46, 1],
    dark: ['#322231', '#1D161C', '#171217'],
    darkStops: [0, 0.46, 1],
  },
  welcome: {
    angle: 168,
    light: ['#F9E8F8', '#F5EFF5', '#F7F2EA', '#FAF9F6'],
    lightStops: [0, 0.35, 0.7, 1],
    dark: ['#322231', '#1D161C', '#171217'],
    darkStops: [0, 0.46, 1],
  },
  call: {
    angle: 172,
    light: ['#3B2A3A', '#231A22', '#171217'],
    lightStops: [0, 0.46, 1],
    dark: ['#3B2A3A', '#231A22', '#171217'],
    darkStops: [0, 0.46, 1],
  },
  splash: {
    angle: 168,
    light: ['#3B2A3A', '#231A22', '#171217'],
    lightStops: [0, 0.46, 1],
    dark: ['#3B2A3A', '#231A22', '#171217'],
    darkStops: [0, 0.46, 1],
  },
  lock: {
    angle: 168,
    light: ['#3B2A3A', '#231A22', '#171217'],
    lightStops: [0, 0.46, 1],
    dark: ['#3B2A3A', '#231A22', '#171217'],
    darkStops: [0, 0.46, 1],
  },
} satisfies Record<string, Wash>;

/**
 * Colours and stops change together, since "welcome" has four in light and three in dark. The
 * arrays are those of `wash` itself, so a caller that changed them would change later results.
 */
export function washFor(name: keyof typeof wash, theme: Theme) {
  const { angle, light, lightStops, dark, darkStops } = wash[name];
  return theme === 'light' ? { colours: light, stops: lightStops, angle } : { colours: dark, stops: darkStops, angle };
}
