import type { ComponentType } from 'react';

type Layer = ComponentType<{ me: string | null }>;

/** The lobby of a game that is about to start. There is none until the app has games. */
export const LobbyLayer: Layer = () => null;

/** The invitation to a game that somebody just started. There is none until the app has games. */
export const TakeoverLayer: Layer = () => null;
