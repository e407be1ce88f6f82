/*
 * Lists what goes and what stays, holds the typed confirmation and runs the deletion. The destroy
 * button opens once the word matches, and a press goes to `useDeletion`, which calls the backend.
 * On success that signs out and then tells the user; on failure it reports the error and hands
 * back a sentence, which is drawn at the field. Editing the field clears the sentence, and the
 * button for keeping the account is disabled while a deletion runs.
 */
import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { deleteAccount } from '@/account/deleteAccount';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dialogs } from '@/platform/screen/dialogs';
import { IconMoon } from '@/ui/dev2/icons';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { destroyInk } from '@/ui/dev2/settings/dev2You';
import { Field } from '@/ui/dev2/settings/Field';
import { ListCard } from '@/ui/dev2/settings/ListCard';
import { Page } from '@/ui/dev2/settings/Page';
import { Gap, Stack } from '@/ui/dev2/settings/spacing';
import { Title } from '@/ui/dev2/settings/texts';
import { WashBanner } from '@/ui/dev2/settings/WashBanner';
import { useBack } from '@/ui/back';
import { useAuth } from '../AuthContext';
import { useSignOut } from '../useSignOut';

const DELETED = [
  'Your account and your name.',
  "Every message you've written, in every chat. Deleted for good.",
  'Your status, history, saved places and check-ins.',
  "Every circle where you're the only person left.",
  'Your one-to-one chats, for both of you.',
  'Your couples room and everything in it, for both of you.',
];

const KEPT = [
  'Circles with other people in them. Yours pass to the longest member.',
  'What other people wrote in a circle.',
];

/**
 * Keyed by the stage that `deleteAccount` returns with a failure. Each sentence says what may
 * already be gone, since the photos go before the account.
 */
const FAILED = {
  photos: "Your account wasn't deleted. Some of your photos may already be gone. Try again to finish.",
  account: "Your photos were deleted, but your account wasn't. Nothing else changed. Try again.",
};

/** Deletes the user's account for good, once they have typed that they mean it. */
export function DeleteAccountScreen() {
  const router = useRouter();
  // "Keep my account" goes back where `back.show` allows it and otherwise replaces this screen
  // with the root, so there is a way out without a screen behind this one.
  const back = useBack();
  const { profile } = useAuth();
  const palette = useDev2();
  // A failure leaves this as it is, so trying again takes only another press.
  const [typed, setTyped] = useState('');
  const { busy, error, forgetError, start } = useDeletion();
  // " delete " becomes "DELETE" and confirms; "DELETED" or an empty field does not.
  const isConfirmed = typed.trim().toUpperCase() === 'DELETE';
  return (
    <Page title="Delete your account" danger>
      <Title lead="You can't" strong="undo this." />
      <Gap h={20} />
      <Stack gap={16}>
        <ListCard title="What gets deleted" tone="warn" items={DELETED} />
        <ListCard title="What stays" items={KEPT} />
        <WashBanner
          icon={IconMoon}
          ink={destroyInk(palette)}
          label="Just need a break? Pause sharing instead."
          onPress={() => router.push('/dark')}
        />
        <Field
          label="Type DELETE to confirm"
          placeholder="DELETE"
          autoCapitalize="characters"
          autoCorrect={false}
          autoComplete="off"
          value={typed}
          onChangeText={(text) => {
            setTyped(text);
            // The message belongs to the last attempt, so it goes as soon as the text is edited.
            forgetError();
          }}
          error={error}
        />
        <Stack>
          <BigButton
            label={busy ? 'Deleting' : `Delete ${profile?.display_name ?? 'my account'} for good`}
            kind="destroy"
            busy={busy}
            disabled={!isConfirmed}
            onPress={() => void start()}
          />
          <BigButton
            label="Keep my account"
            kind="secondary"
            disabled={busy}
            onPress={() => (back.show ? back.go() : router.replace('/'))}
          />
        </Stack>
      </Stack>
    </Page>
  );
}

/**
 * Lets one deletion run at a time. `busy` is for drawing and the ref is the actual guard: state
 * read in `start` is as old as the last render. A failure resets both so that the user can try
 * again; a success resets neither.
 */
function useDeletion() {
  const signOut = useSignOut();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useFailure();
  const isRunning = useRef(false); // two presses can come before anything is drawn again

  async function start() {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    setError(null);
    // A failure is expected as a result with a stage, not as a throw, because the stage picks both
    // the report's name and the sentence below.
    const result = await deleteAccount();
    if (result.ok) {
      // Awaited, so that the dialog opens only after signing out has finished.
      await signOut({ accountGone: true }); // stays busy until the welcome screen is there
      void dialogs.tell({ title: 'Your account is deleted.' }); // nothing else there would say so
      return;
    }
    report(result.error, `deleteAccount.${result.stage}`);
    // Has to be reset along with `busy`, or the button would look ready while `start` returned at
    // its first line.
    isRunning.current = false;
    setBusy(false);
    // `humanError` gets an empty fallback, so an error it has no words for adds nothing to the
    // stage's sentence, and `trim` takes off the space left at the end.
    setError(`${FAILED[result.stage]} ${humanError(result.error, '')}`.trim());
  }

  return { busy, error, forgetError: () => setError(null), start };
}
