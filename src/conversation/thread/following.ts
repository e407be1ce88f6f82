/** Where a list stands, in dp. `slack` is how far from its very end still counts as the end. */
export type ScrollMetrics = { offset: number; viewport: number; content: number; slack: number };

/** Why the list may have to move: the user sent something, somebody else did, or its size changed. */
export type FollowCause = 'sent' | 'arrived' | 'resized';
type FollowAnswer = { scroll: boolean; pinned: boolean; pill: boolean };

export const nearEnd = ({ offset, viewport, content, slack }: ScrollMetrics): boolean =>
  offset + viewport >= content - slack;

/** Whether the list goes on following new messages. Only the user's own scrolling changes that. */
export const pinnedAfterScroll = (pinned: boolean, byUser: boolean, metrics: ScrollMetrics): boolean =>
  byUser ? nearEnd(metrics) : pinned;

export function follow(cause: FollowCause, pinned: boolean): FollowAnswer {
  const follows = pinned || cause === 'sent';
  return { scroll: follows, pinned: follows, pill: !follows && cause === 'arrived' };
}
