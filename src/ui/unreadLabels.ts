/** How counts are spoken. */
export const unreadLabel = (count: number) => counted(count, 'unread message', 'unread messages');

export const newLabel = (count: number) => counted(count, 'new message', 'new messages');

export const chatsLabel = (count: number) => counted(count, 'chat with unread messages', 'chats with unread messages');

function counted(count: number, one: string, many: string) {
  const whole = Math.max(0, Math.floor(count));
  return `${whole} ${whole === 1 ? one : many}`;
}
