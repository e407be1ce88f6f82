import type { Connection } from '@/circles/connection';
import { createStore } from '@/store';
import type { Room } from './room';
import type { Rooms } from './RoomsContext';

const refuse = () => Promise.reject(new Error('Rooms can not be made or joined in the app yet.'));

/** It holds no rooms until the app has screens for them. */
export function createRooms(): Rooms {
  const selectedId = createStore<string | null>(null);
  return {
    allRooms: createStore<Room[]>([]),
    connections: createStore<Connection[]>([]),
    loading: createStore(false),
    loaded: createStore(true),
    selectedId,
    refresh: async () => {},
    create: refuse,
    join: refuse,
    select: selectedId.set,
  };
}
