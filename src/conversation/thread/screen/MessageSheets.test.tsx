/*
 * Checks two rules of the sheets over a chat in a real browser page. The first mounts
 * MessageSheets directly and files a report as somebody outside the room. The second goes through
 * ThreadSheets, whose open sheet and reactions both live in stores, so the test can change one and
 * watch the other.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { toMessage } from '@/backend/models/message';
import type { ReactionGroup } from '@/expressions/reactions/reaction';
import { SignedIn } from '@/testing/signedIn';
import type { ThreadState } from '@/rooms/thread/threadState';
import { standStill } from '@/testing/motion';
import { createStore, type Store, useStore } from '@/store';
import { show } from '@/testing/stage';
import { MessageSheets } from './MessageSheets';
import { type ThreadSheet, ThreadSheets } from './ThreadSheets';

standStill();

it('lets somebody report a message who was removed from its room, which takes no reports from them', async () => {
  const filed = vi.fn<(report: unknown) => void>();
  const nothing = () => {};
  const release = show(
    <SignedIn answers={{ reports: ({ body }) => filed(body) }}>
      <MessageSheets
        sheet={{ kind: 'report', message: toMessage({ id: 'message', kind: 'text', body: 'Rude words' }) }}
        roomId="room"
        me={null}
        people={[]}
        isMember={false}
        canWrite={false}
        reactions={new Map()}
        actions={() => []}
        name={undefined}
        bottom={undefined}
        onOpen={nothing}
        onQuickText={nothing}
        onReact={nothing}
        erase={async () => {}}
      />
    </SignedIn>,
  );
  await page.getByRole('radio', { name: /^Harassment/ }).click();
  await page.getByRole('button', { name: 'Send report' }).click();
  await expect.element(page.getByText('Report sent.')).toBeVisible();
  // With isMember false no room id is handed to the report sheet, and the request carries null in
  // its place. The message id must still be there. Other fields may be present, as only these two
  // are compared.
  expect(filed.mock.lastCall).toMatchObject([{ message_id: 'message', constellation_id: null }]);
  release();
});

type Groups = Store<ReadonlyMap<string, ReactionGroup[]>>;

/**
 * Reads the groups through useStore, so that setting the store from the test renders the sheets
 * again. The thread is a cast with only messages and people in it; a sheet that reads more of it
 * needs more here.
 */
function Reactions({ open, groups }: { open: ThreadSheet; groups: Groups }) {
  const nothing = () => {};
  return (
    <ThreadSheets
      open={open}
      roomId="room"
      room={undefined}
      me={null}
      name={undefined}
      bottom={undefined}
      lines={[]}
      thread={{ messages: [], people: [] } as Partial<ThreadState> as ThreadState}
      stars={{ ids: new Set(), toggle: async () => {}, reload: async () => {} }}
      reactions={{ groups: useStore(groups), newest: null, react: nothing, mine: () => null }}
      picking={{ roomId: 'room', onItems: nothing, onNotice: nothing }}
      canWrite={false}
      onWrite={nothing}
      say={nothing}
      onReply={nothing}
      onHide={nothing}
    />
  );
}

it('closes the reactions to a message with the last of them', async () => {
  // Kept as a store so that the test can see the sheet being closed, and not only that it is gone
  // from the page.
  const open: ThreadSheet = createStore({ kind: 'reactions', messageId: 'message' });
  const group = { emoji: '❤️', count: 1, userIds: ['noor'], mine: false };
  const groups: Groups = createStore(new Map([['message', [group]]]));
  const release = show(<Reactions open={open} groups={groups} />);
  await expect.element(page.getByText('Reactions')).toBeVisible();
  // The only reaction goes, as when its sender takes it back.
  groups.set(new Map());
  // MessageSheets by itself merely draws nothing when no groups are left. The open state has to
  // become null as well, or the sheet would come back with the next reaction. It is polled because
  // it changes only after the new render.
  await expect.poll(open.get).toBeNull();
  release();
});
