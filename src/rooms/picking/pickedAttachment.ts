/** Something that the user chose to send in a chat. */
export type PickedAttachment =
  | { kind: 'photo'; uri: string }
  | { kind: 'video'; uri: string; durationMs?: number }
  | { kind: 'file'; uri: string; name: string; size: number; mime: string };
