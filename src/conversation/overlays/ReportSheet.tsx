/*
 * Lets somebody pick a reason, add a note and send a report, then thanks them with a word about
 * blocking. `ReportSheet` holds the card and whether the report has gone; `Form` holds the
 * answers, sends them together with the ids and calls `onSent` on success. A failure keeps the
 * form open with everything filled in, so that it can be sent again.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { report as reportFault } from '@/backend/client/report';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { LiftedScroll } from '@/design/scroll/LiftedScroll';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { Button } from '@/ui/classic/Button';
import { Said } from '@/ui/classic/Said';
import { TextField } from '@/ui/parts/TextField';
import { reportSomething } from '../reports';
import { Overlay } from './Overlay';
import { REPORT_REASONS, type ReportReason } from './reportReasons';

type Props = {
  /** What is reported, as "this message" or a name. */
  what: string;
  /**
   * This and the other ids only travel along to `reportSomething`; nothing on the sheet shows
   * them.
   */
  messageId?: string;
  /** The membership of whom it is about. */
  memberId?: string;
  constellationId?: string;
  sparkId?: string;
  /** Whom one could block as well; `what` when left out. */
  blockWho?: string;
  /** What stays free under the card, in place of the safe area. */
  bottom?: number;
  onClose: () => void;
};

/** Reports a message, a person, a circle or a moment to those who run the service. */
export function ReportSheet({ what, blockWho = what, bottom, onClose, ...ids }: Props) {
  // What the signature hasn't named ends up in `ids`. A new prop that is no id must be named
  // there, or it would be sent with the report.
  const { c } = useTheme();
  const insets = useSafeAreaInsets();
  // A `bottom` of 0 counts as given, since `??` passes over only null and undefined. The same
  // value clears the keyboard lift and, with 16 more, makes the margin under the card.
  const free = bottom ?? insets.bottom;
  // Kept out here because it decides whether `Form` exists at all: once true, the form is
  // unmounted and its reason and note are gone.
  const [isSent, setSent] = useState(false);
  return (
    <Overlay label={`Report ${what}`} closeHint="Closes without sending the report" onClose={onClose}>
      <KeyboardLift clearance={free} style={[styles.room, { paddingTop: insets.top + 16 }]}>
        <View style={[styles.card, { backgroundColor: c['bg.raised'], borderColor: c.rule, marginBottom: free + 16 }]}>
          {isSent ? (
            <>
              <Text variant="display.2" role="heading" aria-live="polite">
                Report sent.
              </Text>
              <Text variant="body.sm" color={c['text.body']}>
                You can also block {blockWho}. They won't be told.
              </Text>
              <Button label="Done" onPress={onClose} />
            </>
          ) : (
            <Form what={what} ids={ids} onSent={() => setSent(true)} />
          )}
        </View>
      </KeyboardLift>
    </Overlay>
  );
}

type Ids = Pick<Props, 'messageId' | 'memberId' | 'constellationId' | 'sparkId'>;

function Form({ what, ids, onSent }: { what: string; ids: Ids; onSent: () => void }) {
  const { c } = useTheme();
  // Null until a reason is picked, and the button stays disabled as long. There is no way back to
  // null, only to another reason.
  const [reason, setReason] = useState<ReportReason | null>(null);
  const [note, setNote] = useState('');
  const [isSending, setSending] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);

  // Catches its own failures and shows them as `problem`, which is why the button can call it with
  // `void`.
  async function send() {
    // Repeats the button's own condition, and also narrows `reason` to a real one for the call
    // below.
    if (reason === null || isSending) return;
    setSending(true);
    // Clears the message of an earlier try, so that it doesn't stand there while the new one is
    // under way.
    setProblem(null);
    try {
      // The note is optional: one of nothing but spaces is trimmed to an empty string and goes as
      // null.
      await reportSomething({ ...ids, reason, note: note.trim() || null });
      onSent();
    } catch (error) {
      // Logs the error for the app's own records. It is imported under another name because
      // "report" here means what the user sends.
      reportFault(error, 'report.send');
      setProblem("Your report didn't send. Nothing was filed. Try again.");
    }
    // Reached after a failure as well, which makes the button pressable again.
    setSending(false);
  }

  // The message and the button stand outside the scroll, so they stay in view however long the
  // form is. "handled" lets a press on a reason count while the keyboard is open, instead of
  // merely closing it.
  return (
    <>
      <LiftedScroll keyboardShouldPersistTaps="handled" style={styles.scroll} contentContainerStyle={styles.form}>
        <Text variant="display.2" role="heading">
          Report {what}
        </Text>
        <View role="radiogroup" aria-label="Reason" style={[styles.reasons, { borderColor: c.rule }]}>
          {REPORT_REASONS.map(({ id, label, note: words }, index) => (
            <Pressable
              key={id}
              role="radio"
              aria-checked={id === reason}
              accessibilityLabel={`${label}, ${words}`}
              onPress={() => setReason(id)}
              style={[
                styles.reason,
                index > 0 && [styles.ruled, { borderColor: c.rule }],
                id === reason && { backgroundColor: c['gold.wash'] },
              ]}
            >
              <Text variant="body.sm" color={c[id === reason ? 'gold.text' : 'text.primary']}>
                {label}
              </Text>
              <Text variant="micro" color={c['text.faint']}>
                {words}
              </Text>
            </Pressable>
          ))}
        </View>
        <TextField
          look={{
            box: [styles.note, { borderColor: c.rule }],
            focused: { borderColor: c.gold },
            text: [styles.words, { color: c['text.primary'] }],
            placeholder: c['text.faint'],
            cursor: c.gold,
            selection: c.gold,
          }}
          label="Tell us what happened"
          multiline
          value={note}
          onChangeText={setNote}
          maxLength={500}
          placeholder="Tell us what happened (optional)"
        />
      </LiftedScroll>
      <Said error>{problem}</Said>
      <Button
        label={isSending ? 'Sending…' : 'Send report'}
        disabled={reason === null || isSending}
        onPress={() => void send()}
      />
    </>
  );
}

/**
 * Card and scroll may both shrink, so on a low screen or above the keyboard the form scrolls
 * inside the card. `box-none` leaves presses around the card to what lies beneath.
 */
const styles = StyleSheet.create({
  room: { justifyContent: 'flex-end', paddingHorizontal: space.gutter, pointerEvents: 'box-none' },
  card: { flexShrink: 1, gap: space[8], padding: space[9], borderWidth: control.hairline, borderRadius: radius.lg },
  scroll: { flexGrow: 0, flexShrink: 1 },
  form: { gap: space[8] },
  reasons: { overflow: 'hidden', borderWidth: control.hairline, borderRadius: radius.md },
  reason: { minHeight: control.touchMin, justifyContent: 'center', gap: 2, padding: space[7] },
  ruled: { borderTopWidth: control.hairline },
  note: { minHeight: 76, borderWidth: control.hairline, borderRadius: radius.md },
  words: { padding: space[7], fontSize: 15, ...faceOf('400') },
});
