import { type Connection, toConnection } from './people/connection';
import { type Room, toRoom } from './room';

/*
 * Lists as the phone has kept them. Another version of the app may have written them, so each entry is read as a row of
 * the backend is, field by field. One that doesn't say what it is about counts as missing, and so does what is no list.
 */

type Stored<Model> = { readonly [Field in keyof Model]?: unknown };

const readEach = <Model>(list: unknown, read: (stored: Stored<Model>) => Model | null): Model[] | null =>
  Array.isArray(list) ? list.map((stored) => read(Object(stored))).filter((entry) => entry !== null) : null;

export const readRooms = (list: unknown): Room[] | null =>
  readEach<Room>(list, (room) =>
    toRoom({
      id: room.memberId,
      role: room.role,
      is_admin: room.isAdmin,
      constellations: { id: room.id, name: room.name, kind: room.kind, disappear_seconds: room.disappearSeconds },
    }),
  );

export const readConnections = (list: unknown): Connection[] | null =>
  readEach<Connection>(list, (stored) => {
    const connection = toConnection({
      connection_id: stored.id,
      other_user: stored.userId,
      display_name: stored.name,
      hex_tone: stored.tone,
      status: stored.status,
      incoming: stored.incoming,
      constellation_id: stored.roomId,
      member_id: stored.memberId,
    });
    return connection.id && connection.userId ? connection : null;
  });
