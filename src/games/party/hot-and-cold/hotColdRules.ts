import type { CircleGame } from '@/backend/models/game';

// The play area's radius, in metres.
export const HC_MIN_RADIUS = 100;
export const HC_MAX_RADIUS = 1000;
export const HC_DEFAULT_RADIUS = 500;

export function radiusOf({ board }: Pick<CircleGame, 'board'>): number {
  const [radius = 0] = board;
  return radius >= HC_MIN_RADIUS && radius <= HC_MAX_RADIUS ? radius : HC_DEFAULT_RADIUS;
}

/** Whether the one who opened the game will hide. */
export const starterHides = ({ status, board }: Pick<CircleGame, 'status' | 'board'>): boolean =>
  status === 'open' && (board[1] ?? 1) === 1;

export const snapRadius = (metres: number): number =>
  Math.min(HC_MAX_RADIUS, Math.max(HC_MIN_RADIUS, Math.round(metres / 50) * 50));

/** Where a radius stands on the slider, from 0 to 1. */
export const radiusFraction = (radius: number): number => (radius - HC_MIN_RADIUS) / (HC_MAX_RADIUS - HC_MIN_RADIUS);

export const areaLine = (radius: number): string =>
  radius >= 1000 ? `Within ${radius / 1000} km` : `Within ${radius} m`;

export const insideLine = (n: number): string =>
  n === 1 ? '1 friend is inside this area now' : `${n} friends are inside this area now`;
