/*
 * Drives the deletion screen in a browser with the backend call mocked and a few context fields
 * filled in by hand. One test follows a success through the dialog to the welcome screen. The
 * other fails at each stage in turn and checks the sentence shown, that the typed word stays, and
 * that editing it clears the sentence.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { deleteAccount, type DeleteResult } from '@/account/deleteAccount';
import { show } from '@/testing/stage';
import { AuthContext, type AuthContextValue } from '../AuthContext';
import { JourneyContext, type JourneyContextValue } from '../JourneyContext';
import { DeleteAccountScreen } from './DeleteAccountScreen';

// Vitest hoists this call above the imports, so the screen gets the mock as well and no real
// account is touched.
vi.mock('@/account/deleteAccount', () => ({ deleteAccount: vi.fn<() => Promise<DeleteResult>>() }));

/**
 * Does nothing until `open` replaces it, so the hook below can run even when a test fails before
 * showing anything.
 */
let release = () => {};
afterEach(() => release());

const signOut = vi.fn<AuthContextValue['signOut']>(async () => {});

function open() {
  const auth = { status: 'ready', profile: { display_name: 'Ada' }, signOut } as unknown as AuthContextValue;
  const journey = { clearInvite: () => {} } as unknown as JourneyContextValue;
  release = show(
    <AuthContext value={auth}>
      <JourneyContext value={journey}>
        <DeleteAccountScreen />
      </JourneyContext>
    </AuthContext>,
  );
}

const word = page.getByRole('textbox', { name: 'Type DELETE to confirm' });
/**
 * The name comes from the profile given in `open`, and matches only while nothing is being
 * deleted; a busy button is called "Deleting".
 */
const button = page.getByRole('button', { name: 'Delete Ada for good' });

it('deletes only for whoever typed the word, and once however often it is pressed', async () => {
  vi.mocked(deleteAccount).mockResolvedValue({ ok: true });
  open();
  await expect.element(button).toBeDisabled();
  await word.fill('DELETED');
  await expect.element(button).toBeDisabled();
  // Spaces and small letters are accepted, but "DELETED" above is not: the whole word has to
  // match.
  await word.fill(' delete ');
  // The element itself is held because its name changes once it is busy. Two plain clicks follow
  // each other without a pause, so the second comes while the first deletion is still pending.
  const pressed = button.element() as HTMLElement;
  pressed.click();
  pressed.click();
  await expect.element(page.getByText('Your account is deleted.')).toBeVisible();
  await page.getByRole('alertdialog').getByRole('button').click();
  await expect.element(page.getByText('At /welcome')).toBeVisible();
  expect(deleteAccount).toHaveBeenCalledTimes(1);
  expect(signOut).toHaveBeenCalledWith({ accountGone: true });
});

// The first row ends with an extra sentence for a failed fetch. The second error has no such
// sentence, so only the one for its stage is expected.
it.each<[stage: 'photos' | 'account', error: Error, words: string]>([
  [
    'photos',
    new TypeError('Failed to fetch'),
    "Your account wasn't deleted. Some of your photos may already be gone. Try again to finish. You're offline. Check your connection and try again.",
  ],
  [
    'account',
    new Error('refused'),
    "Your photos were deleted, but your account wasn't. Nothing else changed. Try again.",
  ],
])('says how far it came when it fails at %s, and can be tried again at once', async (stage, error, words) => {
  vi.mocked(deleteAccount).mockResolvedValue({ ok: false, stage, error });
  open();
  await word.fill('delete');
  await button.click();
  await expect.element(page.getByText(words, { exact: true })).toBeVisible();
  await expect.element(word).toHaveValue('delete');
  await expect.element(button).toBeEnabled();
  // The added space still counts as confirmed; it is the edit alone that must clear the message.
  await word.fill('delete ');
  await expect.element(page.getByText(words, { exact: true })).not.toBeInTheDocument();
});
