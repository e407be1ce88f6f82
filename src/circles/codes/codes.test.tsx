/*
 * Drives `InvitePage` in a real browser, from choosing a circle to sharing and copying its code.
 * The backend's answers are given per room, and `asked` records for which room a code was
 * requested, so the tests can also prove that no needless request was made. Sharing and the
 * clipboard are spied on.
 */
import type {} from '@vitest/browser-playwright';
import type { ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { clipboard } from '@/platform/device/clipboard';
import { sharing } from '@/platform/files/sharing';
import { circleOf } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Opened } from '../opened.fake';
import { PeopleStage } from '../people/people.fake';
import { InvitePage } from './InvitePage';

/**
 * Does nothing until `open` replaces it with what takes the page down again, so the clean-up can
 * call it in any case.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

const family = { ...circleOf(1, 'Family'), isAdmin: true };
const climbing = { ...circleOf(2, 'Climbing'), isAdmin: true };
const choir = circleOf(3, 'Choir');
const codes: Record<string, string> = { [family.id]: 'FAMI1Y', [climbing.id]: 'C1IMBS' };
/**
 * Shared by the tests and never replaced, so a test that counts calls must clear what came before.
 */
const asked = vi.fn<(roomId: unknown) => void>();
const answers: ComponentProps<typeof PeopleStage>['answers'] = {
  constellation_code({ body }) {
    asked(body.p_constellation);
    return codes[String(body.p_constellation)];
  },
  join_codes: () => [{ expires_at: new Date(Date.now() + 600_000).toISOString() }],
};

/**
 * Without an id the page opens as if the route named no circle.
 */
function open(id?: string) {
  release = show(
    <PeopleStage rooms={[family, climbing, choir]} answers={answers}>
      <Opened by={id === undefined ? {} : { id }}>
        <InvitePage />
      </Opened>
    </PeopleStage>,
  );
}
const text = (words: string | RegExp) => page.getByText(words);
/**
 * Exact, because "Share" would otherwise also match "Share the link".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });

it('hands out the code of the circle that is chosen, with a link to it', async () => {
  const share = vi.spyOn(sharing, 'text').mockResolvedValue();
  // Only the first write fails; later ones succeed.
  const copy = vi.spyOn(clipboard, 'write').mockRejectedValueOnce(new Error('not allowed')).mockResolvedValue();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  open();
  await expect.element(text('Choose a circle to invite them to.')).toBeVisible();
  await expect.element(button('Share the link')).toBeDisabled();
  expect(button('Choir').elements()).toEqual([]); // others run it
  await button('Family').click();
  await expect.element(page.getByLabelText('Invite code F A M I 1 Y')).toBeVisible();
  await button('Climbing').click();
  await expect.element(page.getByLabelText('Invite code C 1 I M B S')).toBeVisible();
  // The end lies 600 s ahead, so the text reads 10:00 or, some seconds later, 9:5x.
  await expect.element(text(/^Works for (10:00|9:5\d) more$/)).toBeVisible();

  await button('Share the link').click();
  await button('Share').click();
  // The first call comes from the foot and holds the link alone; the second comes from the card
  // and holds the whole sentence.
  const [[link], [message]] = share.mock.calls as [[string], [string]];
  expect(link).toMatch(/^https?:\/\/[^/]+\/j\/C1IMBS$/);
  expect(message).toBe(`Join Climbing on Velmora: ${link} (code C1IMBS)`);

  // After the failure the label must still be "Copy", or the next click would find no button.
  await button('Copy').click(); // fails
  await button('Copy').click();
  await expect.element(button('Copied')).toBeVisible();
  // The label turns back by itself once the hold is over.
  await expect.element(button('Copy')).toBeVisible();
  expect(copy).toHaveBeenLastCalledWith('C1IMBS');
  // One request per chosen circle: opening the page without a circle asked for nothing, and
  // neither sharing nor copying read the code again.
  expect(asked.mock.calls).toEqual([[family.id], [climbing.id]]);
});

it('asks for no code of a circle that others run', async () => {
  asked.mockClear();
  open(choir.id);
  await expect.element(text('Only the people who run Choir can share its invite code.')).toBeVisible();
  await expect.element(button('Share the link')).toBeDisabled();
  // Checked after the refusal is on screen, when the rooms are known and a request would have been
  // made.
  expect(asked).not.toHaveBeenCalled();
});
