/*
 * Runs a story chain for one user and picks one of three pages: the whole story once the game is
 * no longer active, the chain while somebody else writes or the user has no seat, and the writing
 * page on the user's own turn. The lines are read apart from the game, since what may be read
 * changes with the turn. Posting, nudging and writing all go through run, which lets one of them
 * work at a time and keeps its failure tied to the turn in which it began.
 */
import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { counted } from '@/counted';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { useSpoken } from '@/games/kit/look/useSpoken';
import { SLOW } from '@/games/party/rounds/stage';
import { sentenceFor } from '@/games/party/rounds/useChoice';
import { useSideLists } from '@/games/party/rounds/useSideLists';
import { useStage } from '@/games/party/rounds/useStage';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { isSeated } from '@/games/sessions/model/circleGame';
import { brokenOff } from '@/games/sessions/model/gameLines';
import { useDraft } from '@/rooms/drafts';
import { ScChain } from './ScChain';
import {
  chainOf,
  genreName,
  genreOf,
  inOrder,
  nudged,
  rowsOf,
  SC_TURN_MS,
  type ScLine,
  storyPost,
  totalOf,
  turnLine,
} from './scRules';
import { ScStory } from './ScStory';
import { ScWrite } from './ScWrite';
import { scLines, scNext, scNudge, scWrite } from './storyChain';

/**
 * One array for all renders, so the list used before the first read keeps its identity.
 */
const NO_LINES: readonly ScLine[] = [];

/** Story chain: one line each, by turns that last hours. Nobody reads the whole before it is finished. */
export function StoryChainGame(props: ControllerProps['story']) {
  const { game, me, nameOf, right, strip, onBack, onLeave, onPost, onSequel, refresh } = props;
  const { board, round, turn, players } = game;
  // Changes when the status changes or the turn moves to someone else. It is the stage for reading
  // the lines, and a part of the key that failures are kept under.
  const moment = `${game.status} ${turn}`;
  const { lines, isCurrent } = useLines(props, moment);
  const passed = useStage({
    game,
    me,
    lengthMs: SC_TURN_MS,
    next: scNext,
    where: 'story.next',
    refresh,
    pace: SLOW,
  });
  // The draft's key holds the round, so words left over from one turn don't turn up in the user's
  // next one.
  const [text, setText, clearText] = useDraft(`story.${game.id}.${round}`);
  const [busy, setBusy] = useState(false);
  const [posted, setPosted] = useState(false);
  /** What went wrong, for as long as it is about the same turn. */
  const [failure, setFailure] = useState<{ of: string; sentence: string } | null>(null);
  useOfflineOver(failure?.sentence, () => setFailure(null));
  // A failure is shown only while this string equals the one it was stored with. Once the turn
  // moves on the two differ, and the old sentence disappears without anyone clearing it.
  const now = `${round} ${moment}`;
  // The null check matters: turn and me may both be null, and would then count as equal.
  useSpoken(game.status === 'active' && turn !== null && turn === me ? 'Your turn.' : null);
  const status = failure?.of === now ? failure.sentence : null;
  const genre = genreOf(board);
  // No clock without a start time. With 3 600 000 ms passed of SC_TURN_MS, 120 minutes remain and
  // turnLine gives "2 h left"; one minute later 119 remain, and it says "1 h left".
  const clock = game.roundAt === null ? null : turnLine(passed);
  const personOf = (userId: string) => ({ userId, name: nameOf(userId) });

  // Shared by every action on these pages. It catches what act throws, so callers can drop the
  // promise with void. The failure is stored under the now of the render that started the action:
  // if the turn has changed by the time the answer comes, the sentence doesn't show.
  async function run(act: () => Promise<void>, where: string, sentenceOf: (error: unknown) => string) {
    if (busy) return;
    setBusy(true);
    setFailure(null);
    try {
      await act();
    } catch (error) {
      report(error, where);
      setFailure({ of: now, sentence: sentenceOf(error) });
      void refresh(); // it may have counted, and only the answer was lost
    }
    setBusy(false);
  }

  // This comes before the question of whose turn it is, so an ended game shows the story to
  // writers and watchers alike.
  if (game.status !== 'active') {
    // Lines with a null or empty text are left out, and so are their writers: three readable lines
    // by two people make 2 authors.
    const told = inOrder(lines).filter(({ body }) => body);
    const authors = new Set(told.map(({ userId }) => userId)).size;
    const post = (send: (text: string) => Promise<void>) =>
      run(
        async () => {
          await send(storyPost(genre, lines));
          // Set only after the send has worked. A failed post leaves the button in place, while a
          // successful one takes it away through onPost below.
          setPosted(true);
        },
        'story.post',
        (error) => humanError(error, "The story didn't post. Try again."),
      );
    return (
      <TriviaScope mode="group">
        <ScStory
          kicker={`${genreName(genre)} · ${counted(authors, 'author')}`}
          title={brokenOff(game, me, nameOf)?.title ?? 'The full story'}
          lines={told.map(({ userId, body }) => ({ person: personOf(userId), body: body ?? '' }))}
          isRead={isCurrent}
          me={me}
          onPost={told.length > 0 && !posted && onPost ? () => void post(onPost) : undefined}
          posted={posted}
          onSequel={onSequel}
          onDone={onBack}
          busy={busy || props.busy}
          error={status ?? props.error}
        />
      </TriviaScope>
    );
  }

  const isPlayer = isSeated(game, me);
  // The seat is checked as well, because turn and me are also equal when both are null.
  if (turn !== me || !isPlayer) {
    // The board keeps the round of the nudge plus one, so in round 3 only a 4 counts. A nudge from
    // an earlier turn no longer matches, and the 0 of a fresh board matches no round.
    const isNudged = nudged(board, round);
    const nudge = () =>
      run(
        () => scNudge(game.id),
        'story.nudge',
        (error) => sentenceFor(error, "The nudge didn't send. Try again."),
      );
    // People without a seat get no nudge, and neither does a chain that waits for nobody. After a
    // nudge the label stays as a message, but its press is taken away.
    const canNudge = isPlayer && turn !== null;
    return (
      <TriviaScope mode="group">
        <ScChain
          head={me !== null && inOrder(lines).at(-1)?.userId === me ? 'Line added' : 'The chain so far'}
          sub={status ?? 'The whole story opens when the last line is in.'}
          rows={rowsOf(chainOf(players, board, lines, turn), me, nameOf, clock).map((row) => ({
            ...row,
            person: personOf(row.userId),
          }))}
          me={me}
          onBack={onBack}
          nudge={canNudge ? (isNudged ? `${nameOf(turn)} has been nudged` : `Nudge ${nameOf(turn)}`) : null}
          onNudge={isNudged || busy ? undefined : () => void nudge()}
          right={right}
          strip={strip}
        />
      </TriviaScope>
    );
  }

  const last = lines.find(({ n }) => n === round);
  const add = () =>
    run(
      async () => {
        await scWrite(game.id, round, text.trim());
        // Reached only when the line was saved. If scWrite throws, the draft stays and the user
        // can try again with the same words.
        clearText();
      },
      'story.write',
      (error) => sentenceFor(error, "Your line didn't save. Try again."),
    );
  // Until the lines of this moment are in, the page shows no hidden count and no line before,
  // rather than those of another turn. Afterwards the hidden ones are those without a text, apart
  // from the last: with five lines, of which only the fifth is readable, that makes 4.
  return (
    <TriviaScope mode="group">
      <ScWrite
        frame={{
          at: `Line ${round + 1} of ${totalOf(board, players)}`,
          onLeave,
          leaving: 'The others keep writing. Below two people, the story ends where it stands.',
          right,
          strip,
        }}
        hidden={isCurrent ? lines.filter((line) => line !== last && !line.body).length : 0}
        before={isCurrent && last?.body ? { person: personOf(last.userId), body: last.body } : null}
        me={me}
        line={text}
        onLine={setText}
        onAdd={() => void add()}
        sending={busy}
        status={status}
        clock={clock}
      />
    </TriviaScope>
  );
}

/** The lines that the user may read now. Each turn, and the end, opens others. */
function useLines({ game }: ControllerProps['story'], moment: string) {
  // The stage is moment and not the round alone, because the end of a game changes what may be
  // read too.
  const { lists, isOfRound } = useSideLists(game, {
    read: scLines,
    first: NO_LINES,
    where: 'story.lines',
    stage: moment,
    on: game.moves,
  });
  return { lines: lists, isCurrent: isOfRound };
}
