import { router } from 'expo-router';

/** Where a game leads. All of it takes the place of the game. */
export function gameRoads(headToHead: boolean) {
  const toHub = (circle: string, start: Record<string, string> = {}) =>
    router.replace({ pathname: '/games/[circle]', params: { circle, ...start } });
  return {
    /** `talking` takes the voice of this game along. */
    toGame(id: string, talking: boolean) {
      const params = { id, ...(talking && { voice: '1' }) };
      router.replace({ pathname: headToHead ? '/couples/play/[id]' : '/games/play/[id]', params });
    },
    toGames: (circle: string) => (headToHead ? toPlace('games') : toHub(circle)),
    toHub,
    toChat: (circle: string) => (headToHead ? toPlace('chat') : router.replace(`/thread/${circle}`)),
  };
}

/** A place of the couple's room. */
export const toPlace = (place: 'games' | 'chat'): void => router.replace({ pathname: '/couples', params: { place } });

/** To a board game of the couple's own; `talking` takes the voice of this one along. */
export const coupleGameRoad = (id: string, talking: boolean): void =>
  router.replace({ pathname: '/couples/game/[id]', params: { id, ...(talking && { voice: '1' }) } });
