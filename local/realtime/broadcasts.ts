/*
 * Keeps which channels listen under which name, and hands broadcasts to them. add and remove
 * change the listeners as channels come and go, deliver reads them, and rights asks the database
 * about a private name. deliver itself asks for no rights.
 */
import type { Caller } from '../database/caller';
import type { Database } from '../database/database';
import type { Channel } from './channel';
import { broadcastFrame } from './frames';

export type Broadcasts = ReturnType<typeof createBroadcasts>;

/** Who listens where. A private and a public channel of one name are two: only one of them is guarded. */
export function createBroadcasts(db: Database) {
  const listeners = new Map<string, Set<Channel>>();
  // A channel `hall` is kept under `private:hall` or `public:hall`. remove works the key out
  // again, so name and isPrivate must stay the same in between.
  const lineOf = (name: string, isPrivate: boolean) => `${isPrivate ? 'private' : 'public'}:${name}`;

  return {
    add(channel: Channel) {
      const line = lineOf(channel.name, channel.isPrivate);
      const others = listeners.get(line);
      if (others) others.add(channel);
      else listeners.set(line, new Set([channel]));
    },
    remove(channel: Channel) {
      const line = lineOf(channel.name, channel.isPrivate);
      const others = listeners.get(line);
      others?.delete(channel);
      if (others?.size === 0) listeners.delete(line);
    },
    deliver(name: string, isPrivate: boolean, event: string, payload: unknown, except?: Channel) {
      const hearers = listeners.get(lineOf(name, isPrivate));
      if (!hearers) return;
      // One frame is built for all hearers; `except` leaves out a single channel, such as a
      // sender's own.
      const frame = broadcastFrame(`realtime:${name}`, event, payload);
      for (const channel of hearers) if (channel !== except) channel.send(frame);
    },
    /** What the policies on `realtime.messages` allow on a private channel. */
    async rights({ role, claims }: Caller, name: string) {
      const { rows } = await db.query<{ may_receive: boolean; may_send: boolean }>(
        'select * from realtime.rights($1, $2, $3)',
        [role, JSON.stringify(claims), name],
      );
      // No row, or a null, counts as a no.
      return { mayReceive: rows[0]?.may_receive === true, maySend: rows[0]?.may_send === true };
    },
  };
}
