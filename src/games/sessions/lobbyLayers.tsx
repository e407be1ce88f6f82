import { type ComponentType, useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';

type Layer = ComponentType<{ me: string | null }>;

/**
 * A layer that loads by itself once the shell stands: every start of the app mounts it, and few need it. When it can't
 * be loaded, the shell goes on without it until the next time.
 */
function later(load: () => Promise<Layer>): Layer {
  return function LaterLayer({ me }) {
    const [Loaded, setLoaded] = useState<Layer | null>(null);
    useEffect(() => {
      load().then((layer) => setLoaded(() => layer), reported('lobby.load'));
    }, []);
    return Loaded && <Loaded me={me} />;
  };
}

/** The lobby of a game that is about to start. */
export const LobbyLayer = later(async () => (await import('./layers/LobbyLayer')).LobbyLayer);

/** The invitation to a game that the partner has just started. */
export const TakeoverLayer = later(async () => (await import('./layers/TakeoverLayer')).TakeoverLayer);
