/** One person's reaction to one message. Without an emoji it has been taken back. */
export type Reaction = {
  messageId: string;
  userId: string;
  emoji: string | null;
  /** The backend's time. */
  createdAt: string;
};

/** All who reacted to a message with one emoji. The groups stand in the order in which each was first used. */
export type ReactionGroup = {
  emoji: string;
  count: number;
  /** Who reacted first stands first. */
  userIds: string[];
  /** The user is among them. */
  mine: boolean;
};

/** Keycaps begin with a plain digit or sign, and don't count. */
export const isReactionEmoji = (text: string | null | undefined): text is string =>
  /^\P{ASCII}{1,16}$/u.test(text ?? '');

/** The same emoji again takes the reaction back. */
export const nextReaction = (current: string | null, picked: string): string | null =>
  picked === current ? null : picked;

/** Groups the reactions to one message, given in the order in which they were made. */
export function groupReactions(
  reactions: readonly Pick<Reaction, 'userId' | 'emoji'>[],
  me: string | null,
): ReactionGroup[] {
  const groups = new Map<string, ReactionGroup>();
  for (const { emoji, userId } of reactions) {
    if (!isReactionEmoji(emoji)) continue;
    const group = groups.get(emoji) ?? { emoji, count: 0, userIds: [], mine: false };
    group.count = group.userIds.push(userId);
    group.mine ||= userId === me;
    groups.set(emoji, group);
  }
  return [...groups.values()];
}

export const reactionsLabel = (groups: readonly ReactionGroup[]): string =>
  `Reactions: ${groups.map(({ emoji, count }) => `${emoji} ${count}`).join(', ')}`;
