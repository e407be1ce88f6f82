/*
 * Connects a running hunt to its pages: Hiding for the hider and Seeking for everyone who looks.
 * Both read the game and the state told by the server, word them for the page, and wrap each tap
 * in `act`. With every action goes a check that reads from a game whether the action counted, so
 * success is judged by the game and not by the call alone.
 */
import type { ReactNode } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { HcHiding, HcSeek } from './HcPlay';
import { hcConfirm, hcFound, hcGiveUp, hcPing } from './hotColdData';
import {
  ageLine,
  claimsOf,
  HC_BURNING_M,
  type HcState,
  pingsLeft,
  seatState,
  signalWord,
  stateIn,
  trendLine,
} from './hotColdRules';

/** Whether a game shows that an action counted. */
export type HasCounted = (now: CircleGame) => boolean;

/** What both sides of a running game know. */
export type Hunt = {
  /**
   * Seats count from 1 in claims, but its lists of players and progress count from 0.
   */
  game: CircleGame;
  me: string;
  hider: string;
  nameOf: (userId: string | null) => string;
  /** Null until the server has told. */
  state: HcState | null;
  /** The server's time. */
  now: number;
  frame: { at: string; right: ReactNode; strip: ReactNode };
  /** What went wrong. */
  problem: string | null;
  /** Why the phone's place doesn't reach the game. */
  whereabouts: string | null;
  busy: boolean;
  /**
   * `where` names the action, `run` sends it, and `hasCounted` must be true only for a game in
   * which the action shows. `fallback` is the wording for actions that have their own.
   */
  act: (where: string, run: () => Promise<void>, hasCounted: HasCounted, fallback?: string) => Promise<void>;
};

/**
 * Of the two troubles only one fits on the hider's page, and `problem` goes before `whereabouts`.
 * The seeker's page shows them in separate places.
 */
export function Hiding(props: Hunt & { toast: string | null; onLeave?: () => void }) {
  const { game, me, nameOf, state, frame, problem, whereabouts, busy, act, toast, onLeave } = props;
  const closest = state?.closest ?? null;
  const closestLine = closest
    ? `${nameOf(closest.userId)} is ${closest.metres <= HC_BURNING_M ? 'right by you' : 'closest'}`
    : 'No seeker has a distance yet';
  // Makes the handler for one answer. Yes and no share the check, because either way the seat is
  // no longer among the claims.
  const confirm = (seat: number, yes: boolean) => () =>
    void act(
      'hotcold.confirm',
      () => hcConfirm(game.id, seat, yes),
      (now) => !claimsOf(now).includes(seat),
    );
  // Who has claimed a find still counts as looking until the hider says yes. Empty seats are
  // passed over.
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
      closest={closest && Math.round(closest.metres)}
      closestLine={closestLine}
      pings={String(state?.pings?.count ?? 0)}
      looking={String(looking.length)}
      toast={toast}
      claims={claimsOf(game).map((seat) => {
        // Seat 3 is players[2].
        const userId = game.players[seat - 1] ?? '';
        const person = { userId, name: nameOf(userId) };
        return { seat, person, onYes: confirm(seat, true), onNo: confirm(seat, false) };
      })}
      busy={busy}
      error={problem ?? whereabouts}
    />
  );
}

export function Seeking({ game, me, hider, nameOf, state, now, frame, problem, whereabouts, busy, act }: Hunt) {
  const name = nameOf(hider);
  const signal = state?.signal ?? null;
  const closest = state?.closest ?? null;
  const burning = signal === 'burning';
  // Taken when the page is drawn, so the check in `ping` compares with the number before the tap:
  // with 3 left, a game that shows 2 proves that the ping counted.
  const pings = pingsLeft(game, me);
  const waiting = stateIn(game, me) === 'claimed';
  // The first reason that holds is shown, from the user's own phone to the claim, the hider's
  // phone and at last the distance. While burning none is shown, as the foot then has its own
  // words.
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
  // Any state but "seeking" counts, so a claim that was answered quickly isn't taken for one that
  // failed.
  const claim = () =>
    void act(
      'hotcold.found',
      () => hcFound(game.id),
      (now) => stateIn(now, me) !== 'seeking',
    );
  // Given to the frame as its way to leave; it ends the search for this seeker only.
  const giveUp = () =>
    void act(
      'hotcold.giveup',
      () => hcGiveUp(game.id),
      (now) => stateIn(now, me) === 'gaveUp',
      "You're still in the game. Try again.",
    );
  // The loose comparison with null also catches a state that hasn't come yet; 12.6 metres are
  // shown as 13. A ping needs one left, nothing under way and no open claim. The claim button
  // exists only while burning, and loses its handler while waiting or busy.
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
      closest={
        closest
          ? `${closest.userId === me ? 'You' : nameOf(closest.userId)} · ${Math.round(closest.metres)} m`
          : 'Not yet'
      }
      pingLabel={pings > 0 ? `Ping ${name} · ${pings} left` : 'No pings left'}
      onPing={pings > 0 && !busy && !waiting ? ping : undefined}
      found={burning ? { label: `I found ${name}`, waiting, onPress: waiting || busy ? undefined : claim } : null}
      line={burning ? null : waitingFor()}
      error={problem}
    />
  );
}
