/** Sends what waits while no chat is open. Nothing waits until the app has chats. */
export function MessagingSync() {
  return null;
}
