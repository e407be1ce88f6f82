/*
 * Asks for confirmation, runs the erase it was given and shows on its button how that goes.
 * useButtonRun drives the button from what confirm returns, while a failure is put into words
 * above the choices and leaves the sheet open for another try. Success and Cancel both lower the
 * sheet through its own open state instead of calling onClose directly.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useButtonRun } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { screenReader } from '@/platform/keys/screenReader';
import { Button } from '@/ui/dev2/Button';
import { Sheet } from '@/ui/dev2/Sheet';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = {
  /** Whose phone it leaves; a circle's when left out. */
  name?: string;
  /** Fails when the backend refuses. */
  erase: () => Promise<void>;
  onClose: () => void;
};

const TITLE = 'Delete for everyone?';
const TOO_LATE = 'It is more than 48 hours since you sent this, so it can only be deleted for you.';
/**
 * A failed try brings back the first label, so the same button offers the next one.
 */
const LABELS = { idle: 'Delete for everyone', busy: 'Deleting…', done: 'Deleted', failed: 'Delete for everyone' };

/** Asks before a message is taken back from everybody. */
export function EraseSheet({ name, erase, onClose }: Props) {
  const p = useDev2();
  const { state, run } = useButtonRun();
  const [problem, setProblem] = useFailure();
  const [isOpen, setOpen] = useState(true);
  const who = name ?? 'Everyone in this circle';

  async function confirm() {
    // Takes away the message of an earlier try, so that it doesn't stand there while the next is
    // running.
    setProblem(null);
    try {
      await erase();
      setOpen(false);
      screenReader.announce(LABELS.done);
      // The result tells the button run whether it worked. Errors are caught below, so a refusal
      // comes back as false and not as a rejected promise.
      return true;
    } catch (error) {
      report(error, 'thread.deleteForEveryone');
      // Object() makes reading the message possible whatever was thrown: for null it gives an
      // empty object, the text becomes 'undefined', and the general wording is used. Only the
      // backend's too-late code leads to the 48 hours text, which offers no retry.
      const isLate = String(Object(error).message).includes('too_late_to_delete');
      setProblem(isLate ? TOO_LATE : humanError(error, "This message wasn't deleted. Try again."));
      return false;
    }
  }

  return (
    <OverScreen label={TITLE} fades={false} onClose={onClose}>
      <Sheet
        title={TITLE}
        sub={`${who} will see that a message was deleted.`}
        closeButton={false}
        open={isOpen}
        onClose={onClose}
      >
        {problem !== null && (
          <DText s="body.sm" color={p.warning} accessibilityLiveRegion="assertive" style={styles.problem}>
            {problem}
          </DText>
        )}
        <View style={styles.choices}>
          <Button variant="dangerFill" label={LABELS[state]} state={state} onPress={() => void run(confirm)} />
          <Button variant="secondary" label="Cancel" onPress={() => setOpen(false)} />
        </View>
      </Sheet>
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  problem: { paddingBottom: space.g14 },
  choices: { gap: space.g10 },
});
