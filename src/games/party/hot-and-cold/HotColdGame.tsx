/*
 * Runs the hot and cold game for whoever has it open. Playing works out the user's part from the
 * game, then shows one of four things: a page for watchers, the question for consent, a page for a
 * seeker who is done, or the hunt itself. Location is shared while the user still takes part and
 * has agreed. Answers of the server come in through useHcState, which also sets off the sounds and
 * toasts, and what the user does goes through useActs, which reloads afterwards.
 */
import { useState } from 'react';
import { report } from '@/backend/client/report';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { useServerTime } from '@/backend/client/useServerTime';
import type { CircleGame } from '@/backend/models/game';
import { haptic } from '@/backend/push/sounds';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { sentenceFor } from '@/games/party/rounds/useChoice';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { isSeated, secondsLeft } from '@/games/sessions/model/circleGame';
import { playGameSound } from '@/games/sessions/sound/gameSound';
import { usePassingWords } from '@/ui/usePassingWords';
import { createHcCues } from './hcCues';
import { HcConsent, HcWatch } from './HcPages';
import { HcOver } from './HcOver';
import { giveHcConsent, hasHcConsent } from './hotColdData';
import { type HasCounted, Hiding, type Hunt, Seeking } from './HcSides';
import { clock, hiderOf, stateIn } from './hotColdRules';
import { useHcState } from './useHcState';
import { useSharedPlace } from './useSharedPlace';

export const HC_CONSENT_BODY =
  'While you play, your phone sends its exact location to this game every few seconds, and only while this screen is open. The server works out how far apart you are. Nobody sees where you are, only how far. It stops and is deleted when the game ends, when you give up, or when you pause sharing.';

/**
 * How long "pinged you" stays on the screen, in ms.
 */
const TOAST_MS = 4_000;

/** Hot and cold: one player hides nearby, and the others follow the heat. */
export function HotColdGame(props: ControllerProps['hotcold']) {
  const { game, me, headToHead } = props;
  // The key makes Playing start afresh when another user signs in. Its consent and cues are set up
  // on the first render and would otherwise stay those of the person before.
  return (
    <TriviaScope mode={headToHead ? 'couple' : 'group'}>
      {game.status === 'active' ? <Playing key={me} {...props} /> : <HcOver {...props} />}
    </TriviaScope>
  );
}

/**
 * The hooks come before the early returns, as React needs the same hooks on each render. The
 * returns narrow step by step: after them the user is seated, there is a hider, and sharing has
 * been agreed to.
 */
function Playing(props: ControllerProps['hotcold']) {
  const { game, me, nameOf, right, strip, onBack } = props;
  const isPlayer = isSeated(game, me);
  const mine = stateIn(game, me);
  const hider = hiderOf(game);
  const iHide = me !== null && hider === me;
  // A seeker who has claimed a find still shares, as the claim isn't settled yet. Once they have
  // found, given up or run out of time, sharing ends although the game may go on for others.
  const isSharing = isPlayer && (iHide || mine === 'seeking' || mine === 'claimed');
  // Read once on mount. After that, only a yes on the consent page changes it.
  const [hasAgreed, setAgreed] = useState(() => isSharing && hasHcConsent(game.id, game.circleId, me));
  const now = useServerTime(true);
  // Both conditions must hold, so no place is asked for before the user agrees.
  const place = useSharedPlace(game.id, isSharing && hasAgreed, now);
  // Kept in state because it remembers the last count and signal. A new one on each render would
  // take every ping count for the first, which stays silent.
  const [cueOf] = useState(() => createHcCues(iHide));
  const [toast, showToast] = usePassingWords(TOAST_MS);
  // No cue means nothing new, as with an unchanged count. A ping and burning also vibrate, while
  // warmer makes just a sound.
  const { state, reload } = useHcState(game.id, isPlayer, (news) => {
    const cue = cueOf(news);
    if (!cue) return;
    if (cue.kind === 'pinged') showToast(`${cue.by === null ? 'Someone' : nameOf(cue.by)} pinged you`);
    playGameSound(cue.kind === 'pinged' ? 'tick' : cue.kind === 'burning' ? 'correct' : 'pick');
    if (cue.kind !== 'warmer') haptic('firm');
  });
  // An action can change both the hunt's state and the game itself, so both are fetched again.
  const { busy, failure, act } = useActs(game, () => Promise.all([reload(), props.refresh()]));

  const youOr = (userId: string) => (userId === me ? 'You' : nameOf(userId));
  // Also catches a game without a hider, so that the code below can rely on both ids.
  if (!isPlayer || me === null || hider === null) {
    return (
      <HcWatch
        hider={hider && youOr(hider)}
        line="Only the people playing see how far apart they are."
        onBack={onBack}
      />
    );
  }
  // Comes before the hunt, so nobody reaches it without having agreed. Saying no goes back and
  // records nothing, so the question returns next time.
  if (isSharing && !hasAgreed) {
    const agree = () => {
      giveHcConsent(game.id, me);
      setAgreed(true);
    };
    return <HcConsent hider={youOr(hider)} body={HC_CONSENT_BODY} onYes={agree} onNo={onBack} />;
  }
  // What remains here is a player who no longer shares: a seeker whose own hunt has ended.
  if (!isSharing) return <HcWatch hider={nameOf(hider)} line={outLine(game, me, nameOf(hider))} onBack={onBack} />;

  const left = secondsLeft(game, now);
  const isOff = place.access === 'off' || place.access === 'rough';
  const missing = place.access === 'rough' ? 'Precise location' : 'Location';
  const off = isOff ? `${missing} is off for Velmora. Turn it on in your phone’s settings to play.` : null;
  // Shown once the server has answered and has no place of this phone yet. Before its first answer
  // nothing is claimed.
  const finding = state && state.myFixAt === null ? 'Finding your location…' : null;
  // Hider and seeker get the same hunt. Of the lines about the location the most pressing wins:
  // switched off, then paused, then still looking.
  const hunt: Hunt = {
    game,
    me,
    hider,
    nameOf,
    state,
    now,
    frame: { at: left === null ? '…' : `${clock(left)} left`, right, strip },
    problem: failure ?? place.failure,
    whereabouts: off ?? place.paused ?? finding,
    busy,
    act,
  };
  return iHide ? <Hiding {...hunt} toast={toast} onLeave={props.onLeave} /> : <Seeking {...hunt} />;
}

/** What the user does in the game, one thing at a time. `again` reads what has become of it. */
function useActs(game: CircleGame, again: () => Promise<unknown>) {
  const [busy, setBusy] = useState(false);
  // Keeps the sentence together with the test that tells from a later game whether the action went
  // through after all.
  const [failure, setFailure] = useState<{ sentence: string; hasCounted: HasCounted } | null>(null);
  // Setting state while rendering is fine here: the failure is null on the next pass, so it can't
  // loop.
  if (failure?.hasCounted(game)) setFailure(null); // only its answer was lost
  useOfflineOver(failure?.sentence, () => setFailure(null));
  // Never rejects because of `run`: a failure is reported and kept as a sentence, with the
  // fallback for errors that have none of their own.
  const act: Hunt['act'] = async (where, run, hasCounted, fallback = "That didn't go through. Try again.") => {
    setBusy(true);
    setFailure(null);
    try {
      await run();
    } catch (why) {
      report(why, where);
      setFailure({ sentence: sentenceFor(why, fallback), hasCounted });
    }
    // Also after a failure, as the server may have done it although the answer never came. Busy
    // lasts until the fresh state is in.
    await again();
    setBusy(false);
  };
  return { busy, failure: failure?.sentence ?? null, act };
}

/** For a seeker whose hunt is over. */
function outLine(game: CircleGame, me: string, hider: string): string {
  const mine = stateIn(game, me);
  if (mine === 'gaveUp') return 'You gave up. Your location no longer goes to this game.';
  if (mine !== 'found') return 'Your time ran out. Your location no longer goes to this game.';
  // Scores lie in the same order as players and hold seconds here, so 300 reads as "5:00".
  const seconds = game.scores[game.players.indexOf(me)] ?? 0;
  return `You found ${hider} in ${clock(seconds)}. The others are still looking.`;
}
