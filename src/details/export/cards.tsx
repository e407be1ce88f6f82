/*
 * Draws the cards that an export passes through: the choice, the progress, a failure and the
 * finished file. The first three keep no state of their own and hand their presses to the caller.
 * The last one acts by itself: it shares or saves the file and tells below the card what came of
 * it. The figures in the choice come from the same `toLines` and `mediaToFetch` that the export
 * uses, so both count the same files.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { counted } from '@/counted';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Card } from '@/ui/dev2/settings/surfaces';
import { Note, Said } from '@/ui/dev2/settings/texts';
import { useBusy } from '@/ui/useBusy';
import {
  type ExportFile,
  type ExportHistory,
  type ExportProgress,
  saveExportToFolder,
  shareExport,
} from './exportChat';
import { MANY_FILES, mediaSummary, mediaToFetch, sizeLabel, toLines } from './exportLines';

export function Options({ history, onStart }: { history: ExportHistory; onStart: (withMedia: boolean) => void }) {
  // Built as if media were wanted, because the figures are needed before the user chooses. The
  // export makes its own lines again from the actual choice.
  const lines = toLines(history.messages, history.people, true);
  // At zero the button for media is disabled; from `MANY_FILES` on, a note warns of the time and
  // the data.
  const files = mediaToFetch(lines).length;
  const summary = mediaSummary(lines);
  return (
    <Card>
      <DText s="bubble" style={styles.figures}>
        {counted(lines.length, 'message')}, {summary}.
      </DText>
      {history.truncated && <Note>This chat is long, so only the newest 20,000 messages go in.</Note>}
      <BigButton
        label="With media"
        accessibilityLabel={`Export with media: ${summary}`}
        disabled={files === 0}
        onPress={() => onStart(true)}
      />
      <BigButton kind="secondary" label="Without media" onPress={() => onStart(false)} />
      {files >= MANY_FILES && (
        <Note>
          With media can take a few minutes and use a lot of data. It stops adding files at 250 MB and lists the rest.
        </Note>
      )}
    </Card>
  );
}

/**
 * Shown for a chat that couldn't be read and, with `warn`, for an export that couldn't be made.
 * `onRetry` differs as well: the first reads again at once, the second only returns to the choice.
 */
export function Problem({ line, warn, onRetry }: { line: string; warn?: boolean; onRetry: () => void }) {
  return (
    <Card warn={warn}>
      <Said error>{line}</Said>
      <BigButton kind="secondary" label="Try again" onPress={onRetry} />
    </Card>
  );
}

/**
 * With the ready stage shut out by the type, whatever isn't media must be packing, and the card
 * needs just two cases.
 */
type ProgressProps = { progress: Exclude<ExportProgress, { stage: 'ready' }>; onCancel: () => void };

export function Progress({ progress, onCancel }: ProgressProps) {
  const p = useDev2();
  const isMedia = progress.stage === 'media';
  // 13 of 40 files give 32.5, rounded to 33. Packing has no count and shows a full bar. The total
  // is never zero here, because `addMedia` returns before it announces a media stage without
  // files.
  const value = isMedia ? Math.round((progress.done / progress.total) * 100) : 100;
  return (
    <Card>
      <DText s="bubble" aria-live="polite" style={styles.figures}>
        {isMedia
          ? `Adding photos and voice notes: ${progress.done} of ${progress.total}`
          : 'Putting the file together…'}
      </DText>
      <View
        role="progressbar"
        aria-label="Export"
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={value}
        style={[styles.bar, { backgroundColor: p.over(0.12) }]}
      >
        <View style={[styles.bar, { width: `${value}%` }, backgroundImage(gradient.progress(p))]} />
      </View>
      <View style={styles.cancel}>
        <Pill kind="ghost" label="Cancel" onPress={onCancel} />
      </View>
    </Card>
  );
}

/** The finished file, and what can be done with it. */
export function Ready({ file }: { file: ExportFile }) {
  // Both actions write into this one line, so a later message takes the place of an earlier one.
  const [said, setSaid] = useState<string | null>(null);
  // The reasons are told apart because they mean different things to the user: only the note on
  // failed downloads suggests another try.
  const { limit, refused, failed } = file.left;
  // Errors are caught inside the work itself, so they end as a sentence on the screen. That
  // includes a phone without sharing, for which `shareExport` throws.
  const share = useBusy(async () => {
    try {
      await shareExport(file);
    } catch (error) {
      report(error, 'export.share');
      setSaid(humanError(error, 'The share sheet could not open. Try Save to a folder.'));
    }
  });
  const save = useBusy(async () => {
    try {
      // False means that no folder was picked. That is no failure, so nothing is said and the user
      // can press again.
      if (await saveExportToFolder(file)) setSaid('Saved to the folder you chose.');
    } catch (error) {
      report(error, 'export.save');
      setSaid(humanError(error, 'It could not be saved there. Try another folder, or Share.'));
    }
  });
  return (
    <>
      <Card>
        <DText s="bubble" aria-live="polite" style={styles.figures}>
          Ready: {sizeLabel(file.bytes)}, {counted(file.messages, 'message')}.
        </DText>
        {limit > 0 && <Note>{counted(limit, 'file')} left out: the export reached 250 MB.</Note>}
        {refused > 0 && <Note>{counted(refused, 'file')} no longer available to you.</Note>}
        {failed > 0 && (
          <Note>{counted(failed, 'file')} could not be downloaded. Try again on a better connection.</Note>
        )}
        <BigButton label="Share or save to Drive" busy={share.busy} onPress={share.press} />
        <BigButton kind="secondary" label="Save to a folder" busy={save.busy} onPress={save.press} />
      </Card>
      <Said style={styles.said}>{said}</Said>
    </>
  );
}

/**
 * Figures of equal width keep the line from shifting while the count goes up. Track and fill share
 * `bar`, so their height and rounding match, and the hidden overflow keeps the fill within the
 * round ends.
 */
const styles = StyleSheet.create({
  figures: { fontVariant: ['tabular-nums'] },
  bar: { height: 6, borderRadius: radius.bar, overflow: 'hidden' },
  cancel: { flexDirection: 'row', marginLeft: -7 }, // its word begins where the others do
  said: { marginTop: space.g12 },
});
