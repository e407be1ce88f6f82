/*
 * Leads from a chat's id in the address to a finished export. The screen waits behind the couple
 * lock, looks up the room, reads its history and only then offers the choice that starts
 * `exportChat`. Reading and building fail separately: a failed read is repeated by `reload`, while
 * a failed build leads back to the choice with the history still in memory. Cancelling sets a ref
 * that the running export asks, so it takes effect at the export's next check and not at the
 * press.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { report } from '@/backend/client/report';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { space } from '@/design/tokens/dev2Scales';
import { isRealRoom } from '@/rooms/realRoom';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { useBack } from '@/ui/back';
import { BigButton } from '@/ui/dev2/settings/BigButton';
import { Page } from '@/ui/dev2/settings/Page';
import { Note, Title } from '@/ui/dev2/settings/texts';
import { Options, Problem, Progress, Ready } from './cards';
import { Cancelled, exportChat, type ExportHistory, type ExportProgress, readHistory } from './exportChat';
import { NOT_E2E_LINE } from './exportLines';

const TITLE = 'Export chat';

/** A copy of a chat to keep. */
export function ExportScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  // The id comes from the address, so it may be absent or not a room's at all, and is checked
  // before anything uses it.
  const roomId = isRealRoom(id) ? id : '';
  const waiting = (
    <Page>
      <Title strong={TITLE} body="Opening the chat…" />
    </Page>
  );
  return (
    <CoupleRoomLock roomId={roomId} title={TITLE} waiting={waiting}>
      <Export roomId={roomId} />
    </CoupleRoomLock>
  );
}

function Export({ roomId }: { roomId: string }) {
  const room = useRooms().roomOf(roomId);
  // If `back.show` is false, the button replaces this screen with `/sky`, so it still leads
  // somewhere.
  const back = useBack();
  // The key gives another chat a fresh `ExportRoom`, so no history or progress is carried over
  // from the one before.
  if (room) return <ExportRoom key={roomId} room={room} />;
  return (
    <Page>
      <Title strong={TITLE} body="Not here. This chat isn't one you're in." />
      <View style={styles.below}>
        <BigButton kind="secondary" label="Go back" onPress={() => (back.show ? back.go() : router.replace('/sky'))} />
      </View>
    </Page>
  );
}

function ExportRoom({ room }: { room: Room }) {
  const { history, problem, reload } = useHistory(room.id);
  const isOfTwo = room.kind === 'direct' || room.kind === 'couple';
  // People arrive with the history, so a chat of two goes by the room's own name until it is read,
  // and also when nobody else is found in it.
  const other = isOfTwo && history?.people.find(({ isSelf }) => !isSelf);
  const title = other ? other.name : room.name;
  return (
    <Page>
      <Title
        kicker={title}
        strong={TITLE}
        body="A copy of this chat as you can see it, as a web page and a text file in one .zip. It stays on this phone until you share or save it."
      />
      <View style={styles.below}>
        {problem ? (
          <Problem line={problem} onRetry={reload} />
        ) : history ? (
          <Stages room={room} title={title} history={history} />
        ) : (
          <Note>Reading the chat…</Note>
        )}
      </View>
      <Note style={styles.below}>{NOT_E2E_LINE} Anyone you give this file to can read it.</Note>
    </Page>
  );
}

type StagesProps = { room: Room; title: string; history: ExportHistory };

/** From the choice to the finished file. */
function Stages({ room, title, history }: StagesProps) {
  // Null means that the user hasn't chosen yet. The failed stage is added here because
  // `exportChat` tells of failure by throwing, not through `onProgress`.
  const [progress, setProgress] = useState<ExportProgress | { stage: 'failed'; message: string } | null>(null);
  // A ref and not state: the running export keeps the function it was given at the start, which
  // must still see a later press.
  const isStopped = useRef(false);
  // Leaving the screen stops the export too, or it would go on fetching files with nobody to see
  // the result.
  useEffect(() => () => void (isStopped.current = true), []);

  async function start(withMedia: boolean) {
    // A cancelled run leaves this true, and the next one would stop at its first check.
    isStopped.current = false;
    // Takes the choice off the screen at once, so a second export can't be started beside this
    // one.
    setProgress({ stage: 'packing' });
    try {
      const cancelled = () => isStopped.current;
      await exportChat({ room, title, history, withMedia, onProgress: setProgress, cancelled });
    } catch (error) {
      // Stopping is no error: it isn't reported, and the user is back at the choice.
      if (error instanceof Cancelled) return setProgress(null);
      report(error, 'export.build');
      setProgress({ stage: 'failed', message: humanError(error, 'The export could not be made. Try again.') });
    }
  }

  if (!progress) return <Options history={history} onStart={(withMedia) => void start(withMedia)} />;
  if (progress.stage === 'failed') return <Problem warn line={progress.message} onRetry={() => setProgress(null)} />;
  if (progress.stage === 'ready') return <Ready file={progress.file} />;
  // The press only sets the flag. The card stays until `exportChat` throws, which during a
  // download is after that download has ended.
  return <Progress progress={progress} onCancel={() => void (isStopped.current = true)} />;
}

function useHistory(roomId: string) {
  const [history, setHistory] = useState<ExportHistory | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  // Counting up makes the effect run again for the same room.
  const [asked, setAsked] = useState(0);
  useEffect(() => {
    // Drops an answer that comes after the room has changed or a newer read has begun. A late
    // failure is still reported, but not shown.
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
    // Without the old problem the screen shows that it is reading again, as there is no history
    // yet.
    setProblem(null);
    setAsked(asked + 1);
  }
  // A read that failed offline is repeated when the connection returns, without a press.
  useOfflineOver(problem, reload);
  return { history, problem, reload };
}

const styles = StyleSheet.create({ below: { marginTop: space.afterHeadline } });
