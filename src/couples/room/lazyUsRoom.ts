import { lazyPart } from '@/ui/parts/lazyPart';

let room: { default: typeof import('./UsRoom').UsRoom } | undefined;

export const loadUsRoom = async () => (room ??= { default: (await import('./UsRoom')).UsRoom });

/** The couple's room is a file of its own, for the tabs load with every start. */
export const UsRoom = lazyPart(loadUsRoom, () => room);
