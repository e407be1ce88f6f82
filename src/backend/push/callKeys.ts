/** A call's key names whom it is between, so every phone comes to the same one. */
export const directKey = (one: string, other: string) => `dm:${one < other ? `${one}:${other}` : `${other}:${one}`}`;
export const groupKey = (roomId: string) => `group:${roomId}`;

/** A call as one phone sees it: who calls, and which call it is. */
export const callIdentity = (userId: string, callKey: string) => `${userId}|${callKey}`;

export const PUSH_RING_PREFIX = 'push:';

/** Whether a ring got its id from a push that named none. The room's own ring line knows it by another. */
export const isPushRingId = (ringId: string) => ringId.startsWith(PUSH_RING_PREFIX);
