/*
 * Renders the Circles tab on a stage with chosen rooms, connections and summaries, and checks what
 * the user reads and where a row leads. open() keeps the function that takes the stage down, which
 * runs after each test.
 */
import type { ComponentProps } from 'react';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { connectionWith } from '@/circles/people/people.fake';
import { circleOf } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { CirclesTab } from './CirclesTab';
import { ChatsStage } from './list.fake';

standStill();
let release = () => {};
// The arrow reads release when it runs, so it takes down the stage that open() stored last;
// passing release itself would fix the empty first function.
afterEach(() => release());

type Stage = Omit<ComponentProps<typeof ChatsStage>, 'children'>;

function open(stage: Stage) {
  release = show(
    <ChatsStage {...stage}>
      <CirclesTab />
    </ChatsStage>,
  );
}

const asked = connectionWith('Noor', { status: 'pending', roomId: null });

// The last column says whether the segmented control should stand. A failure or a user with only a
// couple replaces the lists altogether, while a pending connection is enough to keep them.
it.each<[string, Stage, string, boolean]>([
  ['the rooms could not be read', { lists: 'failed' }, "We couldn't load your circles.", false],
  ['the user only has a couple', { rooms: [circleOf(1, 'Us', 'couple')] }, 'No circles yet.', false],
  ['the user only waits for an answer', { connections: [asked] }, 'No chats yet.', true],
  ['somebody waits for the user', { connections: [{ ...asked, incoming: true }] }, 'Someone wants to connect', true],
])('says so when %s', async (_, stage, line, hasLists) => {
  open(stage);
  await expect.element(page.getByText(line)).toBeVisible();
  expect(page.getByRole('tab', { name: 'Chats' }).elements()).toHaveLength(hasLists ? 1 : 0);
});

it('leads into a chat whose room is not among the others yet', async () => {
  open({
    connections: [connectionWith('Noor'), asked],
    summaries: [{ room_id: 'room Noor', unread: 150, last_kind: 'voice', last_body: '14', last_at: null }],
  });
  // The pending connection is also called Noor, and the click needs a single match, so only the
  // accepted one may have a row that starts with that name.
  const row = page.getByRole('button', { name: /^Noor/ });
  await expect.element(row).toHaveAccessibleName('Noor, 150 unread, Voice message · 0:14');
  await row.click();
  await expect.element(page.getByText('At /thread/room Noor')).toBeVisible();
});
