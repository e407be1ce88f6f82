import { useLoaded } from '@/ui/parts/useLoaded';

// Each loads by itself once the shell stands: every start of the app mounts it, and few need it.

type Props = { me: string | null };

const lobby = async () => ({ default: (await import('./layers/LobbyLayer')).LobbyLayer });
const takeover = async () => ({ default: (await import('./layers/TakeoverLayer')).TakeoverLayer });

/** The lobby of a game that is about to start. */
export const LobbyLayer = (props: Props) => useLoaded(lobby, true, props);

/** The invitation to a game that the partner has just started. */
export const TakeoverLayer = (props: Props) => useLoaded(takeover, true, props);
