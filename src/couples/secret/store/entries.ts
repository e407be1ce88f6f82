/** What the secret chat keeps in the phone's keystore. The wipe knows these names without the ciphers. */
export const ENTRIES = {
  identity: 'velmora.secret.identity',
  rooms: 'velmora.secret.rooms',
  localKey: 'velmora.secret.dbkey',
  session: (room: string) => `velmora.secret.session.${room}`,
  peer: (room: string) => `velmora.secret.peer.${room}`,
};

export const isId = (value: unknown): value is string => typeof value === 'string' && /^[\da-f-]{36}$/i.test(value);

export function parsed(text: string | null): unknown {
  if (text === null) return null;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** The rooms that may have a session or a trusted key. */
export function roomsIn(text: string | null): string[] {
  const rooms = parsed(text);
  return Array.isArray(rooms) ? rooms.filter(isId) : [];
}
