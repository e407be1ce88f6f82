/** Why somebody doesn't answer who is in another call. */
export const busyNotice = (name: string): string =>
  `${name.trim() || 'They'} ${name.trim() ? 'is' : 'are'} on another call`;
