/** The private channel on which one member hears what is relayed to a topic. Signals are sent to the topic itself. */
export const inboxTopic = (topic: string, userId: string) => `${topic}@${userId}`;

export const watchTopic = (roomId: string) => `watch:${roomId}`;

/** Where the server says that presence or sharing in a room has changed. */
export const beaconTopic = (roomId: string) => `beacon:${roomId}`;

/** Where the server says that one of a couple has answered a question. */
export const answersTopic = (roomId: string) => `answers:${roomId}`;

/** Where the server says that the scores of a room have changed, or that somebody wants to reset them. */
export const scoresTopic = (roomId: string) => `scores:${roomId}`;

/** Where people hear that they have come into a room or are out of one, and that one of theirs has changed. */
export const ROOMS_TOPIC = 'rooms';

/** What the phones in the voice of a game, or of a room, tell one another. */
export const gameVoiceTopic = (gameId: string) => `gvoice:${gameId}`;

/** Where the server says what is drawn in a game. */
export const drawTopic = (gameId: string) => `draw:${gameId}`;
