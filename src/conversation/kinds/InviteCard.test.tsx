/*
 * Tests the invitation card in a browser, with the server's answers faked. Each test opens the
 * card as Ada, who invited, or as Noor, who was invited, presses buttons and looks at the words or
 * the place that follows. The message's own state lives in the store `told`, so a test can change
 * it while the card is on screen.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { InviteState } from '@/backend/models/inviteCard';
import { PeopleStage } from '@/circles/people/people.fake';
import { createStore, useStore } from '@/store';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { InviteCard } from './InviteCard';

/**
 * Replaced by `open` with what takes the stage down again.
 */
let release = () => {};
/** What the message says of the invitation. */
const told = createStore<InviteState>('open');
// `told` is shared by all tests, so it goes back to 'open', or the next card would start out
// settled.
afterEach(() => {
  release();
  told.set('open');
});

standStill();

/**
 * Gets the body of each answer that is sent; what it returns is the server's reply.
 */
const answered = vi.fn<(body: unknown) => unknown>();

type Props = { me: string; kind?: 'couple' | 'circle' };

/** Ada has invited Noor, and one of the two looks at the card. */
function Card({ me, kind = 'circle' }: Props) {
  // Reading the store here draws the card again with a new `state` prop, as a changed message
  // would.
  const state = useStore(told);
  const card = { invitationId: 'i', kind, from: 'ada', to: 'noor', circleId: 'room', circleName: 'Choir', state };
  return <InviteCard messageId="m" card={card} me={me} names={{ ada: 'Ada' }} />;
}

function open(card: Props) {
  const answers = { answer_invitation: ({ body }: { body: unknown }) => answered(body) };
  release = show(
    <PeopleStage answers={answers}>
      <Card {...card} />
    </PeopleStage>,
  );
}
const text = (words: string) => page.getByText(words, { exact: true });
const button = (name: string) => page.getByRole('button', { name, exact: true });

it.each([
  ['circle', 'At /thread/joined'],
  ['couple', 'At /couples'],
] as const)('leads into the %s that one has joined', async (kind, place) => {
  // The circle's place carries the id from this reply, while the couple's is the same whatever the
  // id.
  answered.mockReturnValue([{ outcome: 'joined', circle: 'joined' }]);
  open({ me: 'noor', kind });
  await button('Accept').click();
  await expect.element(text(place)).toBeVisible();
});

it('says why an invitation did not work, and offers it again only while it is open', async () => {
  open({ me: 'noor' });
  answered.mockReturnValue([{ outcome: 'full', circle: null }]);
  await button('Accept').click();
  await expect.element(text('That circle is full right now.')).toBeVisible();
  await expect.element(button('Decline')).toBeEnabled();

  // Being full leaves the invitation open, so Accept can be pressed a second time; having expired
  // settles it and takes the buttons away.
  answered.mockReturnValue([{ outcome: 'expired', circle: null }]);
  await button('Accept').click();
  await expect.element(text('That invitation has expired. Ask them to send a new one.')).toBeVisible();
  await expect.element(text('No longer open')).toBeVisible();
  await expect.element(page.getByRole('button')).not.toBeInTheDocument();
});

it('sends one answer when both are pressed at once', async () => {
  // The mock is shared, and calls from earlier tests would spoil the count below.
  answered.mockClear();
  answered.mockReturnValue([{ outcome: 'declined', circle: null }]);
  open({ me: 'noor' });
  await expect.element(button('Accept')).toBeVisible();
  // Both elements are fetched beforehand so that the two clicks follow each other with no waiting
  // between them. The second one lands before the card could be drawn with its button disabled.
  const [decline, accept] = [button('Decline').element(), button('Accept').element()] as HTMLElement[];
  decline?.click();
  accept?.click();
  await expect.element(text('Declined')).toBeVisible();
  expect(answered).toHaveBeenCalledExactlyOnceWith({ p_invitation: 'i', p_accept: false });
});

it('lets whoever sent it take it back', async () => {
  open({ me: 'ada' });
  // Noor is missing from `names`, hence 'Someone'.
  await expect.element(text('You invited Someone to join Choir')).toBeVisible();
  await button('Withdraw').click();
  await expect.element(text('Withdrawn')).toBeVisible();
});

it('asks for nothing more once the invitation was settled elsewhere', async () => {
  open({ me: 'noor' });
  await expect.element(button('Accept')).toBeVisible();
  // Nothing was pressed: the change comes from the message alone and must still outrank what the
  // card had.
  told.set('withdrawn');
  await expect.element(text('Withdrawn')).toBeVisible();
  await expect.element(page.getByRole('button')).not.toBeInTheDocument();
});
