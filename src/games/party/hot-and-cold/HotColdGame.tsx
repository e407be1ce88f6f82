import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { useOfflineOver } from '@/backend/client/useOfflineOver';
import { serverNow } from '@/backend/client/serverClock';
import type { CircleGame } from '@/backend/models/game';
import { haptic } from '@/backend/push/sounds';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { sentenceFor } from '@/games/party/rounds/useChoice';
import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { isSeated, secondsLeft } from '@/games/sessions/model/circleGame';
import { playGameSound } from '@/games/sessions/sound/gameSound';
import { createHcCues } from './hcCues';
import { HcConsent, HcWatch } from './HcPages';
import { HcHiding, HcSeek } from './HcPlay';
import { HcOver } from './HcOver';
import { giveHcConsent, hasHcConsent, hcConfirm, hcFound, hcGiveUp, hcPing } from './hotColdData';
import {
  ageLine,
  claimsOf,
  clock,
  HC_BURNING_M,
  hiderOf,
  pingsLeft,
  seatState,
  signalWord,
  stateIn,
  trendLine,
} from './hotColdRules';
import { useHcState } from './useHcState';
import { useSharedPlace } from './useSharedPlace';

export const HC_CONSENT_BODY =
  'While you play, your phone sends its exact location to this game every few seconds, and only while this screen is open. The server works out how far apart you are. Nobody sees where you are, only how far. It stops and is deleted when the game ends, when you give up, or when you pause sharing.';

const TOAST_MS = 4_000;

/** Whether a game shows that an action counted. */
type HasCounted = (now: CircleGame) => boolean;

/** Hot and cold: one player hides nearby, and the others follow the heat. */
export function HotColdGame(props: ControllerProps['hotcold']) {
  const { game, me, headToHead } = props;
  return (
    <TriviaScope mode={headToHead ? 'couple' : 'group'}>
      {game.status === 'active' ? <Playing key={me} {...props} /> : <HcOver {...props} />}
    </TriviaScope>
  );
}

function Playing({ game, me, nameOf, right, strip, onBack, onLeave, refresh }: ControllerProps['hotcold']) {
  const isPlayer = isSeated(game, me);
  const mine = stateIn(game, me);
  const hider = hiderOf(game);
  const iHide = me !== null && hider === me;
  const isSharing = isPlayer && (iHide || mine === 'seeking' || mine === 'claimed');
  const [hasAgreed, setAgreed] = useState(() => isSharing && hasHcConsent(game.id, game.circleId, me));
  const now = useServerTime();
  const place = useSharedPlace(game.id, isSharing && hasAgreed, now);
  const [cueOf] = useState(() => createHcCues(iHide));
  const [toast, showToast] = useToast();
  const { state, reload } = useHcState(game.id, isPlayer, (news) => {
    const cue = cueOf(news);
    if (!cue) return;
    if (cue.kind === 'pinged') showToast(`${cue.by === null ? 'Someone' : nameOf(cue.by)} pinged you`);
    playGameSound(cue.kind === 'pinged' ? 'tick' : cue.kind === 'burning' ? 'correct' : 'pick');
    if (cue.kind !== 'warmer') haptic('firm');
  });
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState<{ sentence: string; hasCounted: HasCounted } | null>(null);
  if (failure?.hasCounted(game)) setFailure(null); // only its answer was lost
  useOfflineOver(failure?.sentence, () => setFailure(null));

  async function act(
    where: string,
    run: () => Promise<void>,
    hasCounted: HasCounted,
    fallback = "That didn't go through. Try again.",
  ) {
    setBusy(true);
    setFailure(null);
    try {
      await run();
    } catch (why) {
      report(why, where);
      setFailure({ sentence: sentenceFor(why, fallback), hasCounted });
    }
    await Promise.all([reload(), refresh()]);
    setBusy(false);
  }

  const youOr = (userId: string) => (userId === me ? 'You' : nameOf(userId));
  if (!isPlayer || me === null || hider === null) {
    return (
      <HcWatch
        hider={hider && youOr(hider)}
        line="Only the people playing see how far apart they are."
        onBack={onBack}
      />
    );
  }
  if (isSharing && !hasAgreed) {
    const agree = () => {
      giveHcConsent(game.id, me);
      setAgreed(true);
    };
    return <HcConsent hider={youOr(hider)} body={HC_CONSENT_BODY} onYes={agree} onNo={onBack} />;
  }

  const left = secondsLeft(game, now);
  const frame = { at: left === null ? '…' : `${clock(left)} left`, right, strip };
  const off =
    place.allowed === false ? 'Location is off for Velmora. Turn it on in your phone’s settings to play.' : null;
  const finding = state && state.myFixAt === null ? 'Finding your location…' : null;
  const problem = failure?.sentence ?? place.failure;
  const whereabouts = off ?? place.paused ?? finding;
  const closest = state?.closest ?? null;

  if (iHide) {
    const metres = closest && Math.round(closest.metres);
    const closestLine = closest
      ? `${nameOf(closest.userId)} is ${closest.metres <= HC_BURNING_M ? 'right by you' : 'closest'}`
      : 'No seeker has a distance yet';
    const confirm = (seat: number, yes: boolean) => () =>
      void act(
        'hotcold.confirm',
        () => hcConfirm(game.id, seat, yes),
        (now) => !claimsOf(now).includes(seat),
      );
    const looking = game.players.filter(
      (userId, seat) => userId !== null && ['seeking', 'claimed'].includes(seatState(game.progress[seat])),
    );
    return (
      <HcHiding
        frame={{
          ...frame,
          onLeave,
          leavingIs: 'Stop hiding',
          leaving: 'The game ends for everyone, and your location stops going to it.',
        }}
        me={{ userId: me, name: nameOf(me) }}
        closest={metres}
        closestLine={closestLine}
        pings={String(state?.pings?.count ?? 0)}
        looking={String(looking.length)}
        toast={toast}
        claims={claimsOf(game).map((seat) => {
          const userId = game.players[seat - 1] ?? '';
          const person = { userId, name: nameOf(userId) };
          return { seat, person, onYes: confirm(seat, true), onNo: confirm(seat, false) };
        })}
        busy={busy}
        error={problem ?? whereabouts}
      />
    );
  }

  const name = nameOf(hider);
  if (!isSharing) {
    const seconds = game.scores[game.players.indexOf(me)] ?? 0;
    const lines = {
      found: `You found ${name} in ${clock(seconds)}. The others are still looking.`,
      gaveUp: 'You gave up. Your location no longer goes to this game.',
    };
    const line =
      mine === 'found' || mine === 'gaveUp'
        ? lines[mine]
        : 'Your time ran out. Your location no longer goes to this game.';
    return <HcWatch hider={name} line={line} onBack={onBack} />;
  }

  const signal = state?.signal ?? null;
  const burning = signal === 'burning';
  const pings = pingsLeft(game, me);
  const waiting = mine === 'claimed';
  const waitingFor = (): string | null => {
    if (whereabouts) return whereabouts;
    if (waiting) return `Waiting for ${name} to say yes`;
    if (!state) return null;
    if (!state.hiderFixed) return `Waiting for ${name}’s phone to send a location.`;
    return state.metres === null ? 'Working out how far…' : null;
  };
  const ping = () =>
    void act(
      'hotcold.ping',
      () => hcPing(game.id),
      (now) => pingsLeft(now, me) < pings,
      "The ping didn't go. Try again.",
    );
  const claim = () =>
    void act(
      'hotcold.found',
      () => hcFound(game.id),
      (now) => stateIn(now, me) !== 'seeking',
    );
  const giveUp = () =>
    void act(
      'hotcold.giveup',
      () => hcGiveUp(game.id),
      (now) => stateIn(now, me) === 'gaveUp',
      "You're still in the game. Try again.",
    );
  return (
    <HcSeek
      frame={{
        ...frame,
        onLeave: giveUp,
        leavingIs: 'Give up',
        leaving: 'You stop seeking, and your location stops going to this game.',
      }}
      hider={{ userId: hider, name }}
      me={me}
      metres={state?.metres == null ? null : Math.round(state.metres)}
      burning={burning}
      word={signalWord(signal)}
      tone={signal === 'colder' ? 'cold' : burning || signal === 'warmer' ? 'warm' : 'plain'}
      heat={state?.heat ?? null}
      age={ageLine(state?.fixedAt ?? null, now)}
      last30={trendLine(state?.trend ?? null) ?? 'Not yet'}
      closest={closest ? `${youOr(closest.userId)} · ${Math.round(closest.metres)} m` : 'Not yet'}
      pingLabel={pings > 0 ? `Ping ${name} · ${pings} left` : 'No pings left'}
      onPing={pings > 0 && !busy && !waiting ? ping : undefined}
      found={burning ? { label: `I found ${name}`, waiting, onPress: waiting || busy ? undefined : claim } : null}
      line={burning ? null : waitingFor()}
      error={problem}
    />
  );
}

/** The server's time, second by second. */
function useServerTime(): number {
  const [now, setNow] = useState(serverNow);
  useEffect(() => {
    const beat = setInterval(() => setNow(serverNow()), 1_000);
    return () => clearInterval(beat);
  }, []);
  return now;
}

/** Words that go by themselves. */
function useToast() {
  const [toast, setToast] = useState<{ words: string } | null>(null);
  useEffect(() => {
    if (!toast) return;
    const end = setTimeout(() => setToast(null), TOAST_MS);
    return () => clearTimeout(end);
  }, [toast]);
  return [toast?.words ?? null, (words: string) => setToast({ words })] as const;
}
