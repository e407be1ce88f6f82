/*
 * Counts component renders after single reactions in a chat of a given length. A small Chat keeps
 * the reactions through the app's hook and hands its react function out through an effect; the
 * loop outside then reacts to seven messages in turn and takes the median count. The long chat is
 * released before the short one is shown, since both use the same react variable.
 */
import { memo, useEffect } from 'react';
import type { ReactionGroup } from '@/expressions/reactions/reaction';
import { median } from '../timing';
import { countDrawn } from './countDrawn';

/**
 * One shared array, so that a message without reactions gets the same prop at each drawing and
 * memo can skip it; a fresh [] would draw them all again.
 */
const NONE: readonly ReactionGroup[] = [];

/** How many components are drawn again by one reaction: among a thousand messages, and among ten. */
export async function measure() {
  const drawnIn = countDrawn();
  const { ReactionPill } = await import('@/expressions/reactions/ReactionPill');
  const { useReactions } = await import('@/expressions/reactions/useReactions');
  const { show } = await import('@/testing/stage');
  globalThis.fetch = async () => new Response(null, { status: 204 }); // the backend takes every reaction
  const rest = () => new Promise<void>((done) => setTimeout(done, 400));

  const Message = memo(({ groups }: { groups: readonly ReactionGroup[] }) => (
    <ReactionPill groups={groups} onPress={() => {}} />
  ));
  let react: ReturnType<typeof useReactions>['react'] | null = null;
  function Chat({ ids }: { ids: readonly string[] }) {
    const reactions = useReactions(null, ids, 'ada');
    useEffect(() => void (react = reactions.react), [reactions.react]);
    return ids.map((id) => <Message key={id} groups={reactions.groups.get(id) ?? NONE} />);
  }

  async function drawnAgainAmong(count: number) {
    const ids = Array.from({ length: count }, (_, n) => `${n}`);
    const release = show(<Chat ids={ids} />);
    // The effect in Chat fills react only after the first drawing. It is set back to null at the
    // end, or the next chat would pass this wait with the old chat's function.
    while (!react) await rest();
    const counts: number[] = [];
    for (const id of ids.slice(0, 7)) {
      const change = () => {
        react?.(id, '👍');
        return rest();
      };
      counts.push(await drawnIn(change));
    }
    // The seven messages are neighbours, so their emoji must stand in one unbroken run. Without
    // this check, reactions that drew nothing would pass for cheap ones.
    if (!document.body.textContent?.includes('👍'.repeat(7))) throw new Error('The reactions do not show');
    release();
    react = null;
    return median(counts);
  }
  return { thousand: await drawnAgainAmong(1000), ten: await drawnAgainAmong(10) };
}
