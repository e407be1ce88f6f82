import type { RoomKind } from '@/rooms/room';

/** How people come into a running call: rung into it, or with the call moving into its circle. */
export function addPlan(mode: 'direct' | 'group', roomKind: RoomKind | undefined): 'none' | 'ring' | 'upgrade' {
  if (mode === 'group') return 'ring';
  return roomKind && roomKind !== 'direct' && roomKind !== 'couple' ? 'upgrade' : 'none';
}
