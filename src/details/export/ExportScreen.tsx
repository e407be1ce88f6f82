import { useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/backgroundImage';
import { isRealRoom } from '@/rooms/realRoom';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { useBack } from '@/ui/back';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Page } from '@/ui/dev2/settings/Page';
import { Pill } from '@/ui/dev2/settings/Pill';
import { Card } from '@/ui/dev2/settings/surfaces';
import { Note, Said, Title } from '@/ui/dev2/settings/texts';
import {
  Cancelled,
  exportChat,
  type ExportFile,
  type ExportHistory,
  type ExportProgress,
  readHistory,
  saveExportToFolder,
  shareExport,
} from './exportChat';
import { MANY_FILES, mediaSummary, messageCount, NOT_E2E_LINE, sizeLabel, toLines } from './exportLines';

const TITLE = 'Export chat';

/** A copy of a chat to keep. */
export function ExportScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const roomId = isRealRoom(id) ? id : '';
  return (
    <CoupleRoomLock roomId={roomId}>
      <Export roomId={roomId} />
    </CoupleRoomLock>
  );
}

function Export({ roomId }: { roomId: string }) {
  const { roomOf, loaded, failed, loading, refresh } = useRooms();
  const back = useBack();
  const room = roomOf(roomId);
  if (room) return <ExportRoom room={room} />;
  const isUnknown = failed && roomId !== '';
  const gone = "Not here. This chat isn't one you're in.";
  return (
    <Page>
      <Title
        strong={TITLE}
        body={isUnknown ? "We couldn't load this chat. Try again." : loaded ? gone : 'Opening the chat…'}
      />
      {isUnknown && <BigButton kind="secondary" label="Try again" busy={loading} onPress={() => void refresh()} />}
      {loaded && !isUnknown && <BigButton kind="secondary" label="Go back" onPress={back.go} />}
    </Page>
  );
}

type Stage = ExportProgress | { stage: 'failed'; message: string };

function ExportRoom({ room }: { room: Room }) {
  const { history, problem, reload } = useHistory(room.id);
  const [progress, setProgress] = useState<Stage | null>(null);
  const [said, setSaid] = useState<string | null>(null);
  const run = useRef({ isStopped: false });
  useEffect(() => {
    const { current } = run;
    return () => void (current.isStopped = true);
  }, []);
  const other = history?.people.find(({ isSelf }) => !isSelf)?.name;
  const title = (room.kind === 'direct' || room.kind === 'couple') && other ? other : room.name;

  async function start(withMedia: boolean) {
    if (!history) return;
    const mine = (run.current = { isStopped: false });
    setSaid(null);
    setProgress({ stage: 'packing' });
    try {
      await exportChat({
        room,
        title,
        history,
        withMedia,
        onProgress: setProgress,
        cancelled: () => mine.isStopped,
      });
    } catch (error) {
      if (error instanceof Cancelled) return setProgress(null);
      report(error, 'export.build');
      setProgress({ stage: 'failed', message: humanError(error, 'The export could not be made. Try again.') });
    }
  }

  return (
    <Page>
      <Title
        kicker={title}
        strong={TITLE}
        body="A copy of this chat as you can see it, as a web page and a text file in one .zip. It stays on this phone until you share or save it."
      />
      <View style={styles.card}>
        {problem ? (
          <Card>
            <Said error>{problem}</Said>
            <BigButton kind="secondary" label="Try again" onPress={reload} />
          </Card>
        ) : history === null ? (
          <Note>Reading the chat…</Note>
        ) : progress === null ? (
          <Options history={history} onStart={(withMedia) => void start(withMedia)} />
        ) : progress.stage === 'ready' ? (
          <Ready file={progress.file} onSaid={setSaid} />
        ) : progress.stage === 'failed' ? (
          <Card warn>
            <Said error>{progress.message}</Said>
            <BigButton kind="secondary" label="Try again" onPress={() => setProgress(null)} />
          </Card>
        ) : (
          <Progress progress={progress} onCancel={() => void (run.current.isStopped = true)} />
        )}
      </View>
      <Said style={styles.said}>{said}</Said>
      <Note style={styles.note}>{NOT_E2E_LINE} Anyone you give this file to can read it.</Note>
    </Page>
  );
}

function Options({ history, onStart }: { history: ExportHistory; onStart: (withMedia: boolean) => void }) {
  const lines = toLines(history.messages, history.people, true);
  const files = lines.filter(({ media }) => media).length;
  const summary = mediaSummary(lines);
  return (
    <Card>
      <DText s="bubble" style={styles.figures}>
        {messageCount(lines.length)}, {summary}.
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

type ProgressProps = { progress: Exclude<ExportProgress, { stage: 'ready' }>; onCancel: () => void };

function Progress({ progress, onCancel }: ProgressProps) {
  const p = useDev2();
  const isMedia = progress.stage === 'media';
  const value = isMedia && progress.total > 0 ? Math.round((progress.done / progress.total) * 100) : 100;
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

function Ready({ file, onSaid }: { file: ExportFile; onSaid: (line: string | null) => void }) {
  const { limit, refused, failed } = file.left;
  const count = (files: number) => (files === 1 ? '1 file' : `${files} files`);
  const tried = (work: () => Promise<string | null>, where: string, fallback: string) => async () => {
    try {
      const line = await work();
      if (line) onSaid(line);
    } catch (error) {
      report(error, where);
      onSaid(humanError(error, fallback));
    }
  };
  const share = tried(
    async () => {
      await shareExport(file);
      return null;
    },
    'export.share',
    'The share sheet could not open. Try Save to a folder.',
  );
  const save = tried(
    async () => ((await saveExportToFolder(file)) ? 'Saved to the folder you chose.' : null),
    'export.save',
    'It could not be saved there. Try another folder, or Share.',
  );
  return (
    <Card>
      <DText s="bubble" aria-live="polite" style={styles.figures}>
        Ready: {sizeLabel(file.bytes)}, {messageCount(file.messages)}.
      </DText>
      {limit > 0 && <Note>{count(limit)} left out: the export reached 250 MB.</Note>}
      {refused > 0 && <Note>{count(refused)} no longer available to you.</Note>}
      {failed > 0 && <Note>{count(failed)} could not be downloaded. Try again on a better connection.</Note>}
      <BigButton label="Share or save to Drive" onPress={() => void share()} />
      <BigButton kind="secondary" label="Save to a folder" onPress={() => void save()} />
    </Card>
  );
}

function useHistory(roomId: string) {
  const [history, setHistory] = useState<ExportHistory | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    let isCurrent = true;
    readHistory(roomId).then(
      (found) => isCurrent && setHistory(found),
      (error: unknown) => {
        report(error, 'export.read');
        if (isCurrent) setProblem(humanError(error, 'The chat could not be read. Try again.'));
      },
    );
    return () => void (isCurrent = false);
  }, [roomId, asked]);
  function reload() {
    setProblem(null);
    setAsked(asked + 1);
  }
  return { history, problem, reload };
}

const styles = StyleSheet.create({
  card: { marginTop: space.afterHeadline },
  figures: { fontVariant: ['tabular-nums'] },
  bar: { height: 6, borderRadius: radius.bar, overflow: 'hidden' },
  cancel: { flexDirection: 'row' },
  said: { marginTop: space.g12 },
  note: { marginTop: 20 },
});
