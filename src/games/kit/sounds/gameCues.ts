import type { CircleGame, CoupleGame, GameKind } from '@/backend/models/game';
import type { GameSoundName, SoundCue } from '@/games/sessions/model/gameSound';

/** A turn is told after the sound of the move that gave it. */
const TURN_AFTER = 450;
const END_AFTER = 500;

/** The Ayo board plays its own stones. */
const MOVE_SOUND: Record<GameKind, GameSoundName | null> = {
  tictactoe: 'place',
  connect4: 'drop',
  ayo: null,
  blockade: 'place',
  trivia: 'pick',
  mostlikely: 'pick',
  thisorthat: 'pick',
  rather: 'pick',
  truths: 'card',
  story: 'card',
  draw: 'pick',
  dice: 'dice_throw',
  truthdare: 'card',
  bottle: 'spin',
  hotcold: 'pick',
};

const filled = ({ players }: CircleGame) => players.filter(Boolean).length;
const hasEnd = ({ status }: CircleGame) => status === 'won' || status === 'draw';

/** The places among the players of those who have just rolled. */
export function newRolls(previous: CircleGame, next: CircleGame): number[] {
  if (next.kind !== 'dice') return [];
  return next.progress.flatMap((rolls, place) => (rolls >= 1 && (previous.progress[place] ?? 0) < 1 ? [place] : []));
}

/** How the end of a game sounds to this person. */
export function endSound(
  { status, players, winners }: Pick<CircleGame, 'status' | 'players' | 'winners'>,
  me: string | null,
): GameSoundName {
  if (status === 'draw') return 'tie';
  if (me === null || !players.includes(me)) return 'reveal';
  if (!winners.includes(me)) return 'lose';
  return winners.length > 1 ? 'tie' : 'win';
}

/** What is heard of the change from one state of a game to the next. Without an earlier state nothing is. */
export function circleCues(previous: CircleGame | null, next: CircleGame, me: string | null): SoundCue[] {
  if (!previous) return [];
  const cues: SoundCue[] = [];
  if (next.status === 'open' && filled(next) > filled(previous)) cues.push({ sound: 'join', at: 0 });
  if (previous.status === 'open' && next.status === 'active') return [{ sound: 'start', at: 0 }];

  const isLive = next.status === 'active' || hasEnd(next);
  const isMove = next.kind === 'dice' ? newRolls(previous, next).length > 0 : next.moves > previous.moves && isLive;
  const sound = MOVE_SOUND[next.kind];
  if (isMove && sound) cues.push({ sound, at: 0 });
  if (!isMove && next.kind === 'trivia' && next.status === 'active' && next.round > previous.round) {
    cues.push({ sound: 'card', at: 0 });
  }

  if (hasEnd(next) && !hasEnd(previous)) {
    // Dice are heard when they have landed.
    if (next.kind !== 'dice') cues.push({ sound: endSound(next, me), at: isMove ? END_AFTER : 0 });
  } else if (next.status === 'active' && me !== null && next.turn === me && previous.turn !== me) {
    cues.push({ sound: 'turn', at: isMove ? TURN_AFTER : 0 });
  }
  return cues;
}

/** The same for a couple's board game. */
export function coupleCues(previous: CoupleGame | null, next: CoupleGame, me: string | null): SoundCue[] {
  if (!previous) return [];
  const cues: SoundCue[] = [];
  const isMove = next.moves > previous.moves;
  if (isMove) cues.push({ sound: next.kind === 'connect4' ? 'drop' : 'place', at: 0 });
  if (previous.status === 'active' && next.status !== 'active') {
    if (next.status === 'abandoned') return cues;
    const winner = next.winner === null ? null : (next.players[next.winner - 1] ?? null);
    const winners = winner === null ? [] : [winner];
    cues.push({ sound: endSound({ ...next, winners }, me), at: isMove ? END_AFTER : 0 });
  } else if (isMove && next.status === 'active' && me !== null && next.turn === me && previous.turn !== me) {
    cues.push({ sound: 'turn', at: TURN_AFTER });
  }
  return cues;
}
