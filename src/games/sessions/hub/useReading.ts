import { useEffect, useState } from 'react';
import { useAwake } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import type { Readable } from './reading';

/** What belongs to a room, read whenever the screen comes to the front. `begin` is asked anew for another room. */
export function useReading<T>(roomId: string, begin: (roomId: string) => Readable<T>) {
  const [held, setHeld] = useState(() => ({ roomId, reading: begin(roomId) }));
  if (held.roomId !== roomId) setHeld({ roomId, reading: begin(roomId) });
  const { reading } = held;
  const isAwake = useAwake();
  useEffect(() => {
    if (isAwake) void reading.load();
  }, [reading, isAwake]);
  return { ...useStore(reading.state), ...reading };
}
