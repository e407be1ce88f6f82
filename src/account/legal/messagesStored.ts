/** Stands in the privacy policy, and alone wherever people ask themselves who can read along. */
export const MESSAGES_STORED =
  'Messages are stored encrypted on our servers, and in Velmora only the people in a chat can read them. They are not end-to-end encrypted. The one exception is the secret chat of a couples room, which is end-to-end encrypted and kept only on your two phones.';
