/** What a message's menu offers at once. */
export const QUICK_REACTIONS: readonly string[] = ['❤️', '😂', '😮', '😢', '🙏', '👍'];
