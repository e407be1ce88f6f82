/** What a phone hears when somebody in the room starts or stops typing. */
export type TypingWire = { kind: 'typing' | 'stopped'; userId: string };
