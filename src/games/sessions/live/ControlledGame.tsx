/*
 * Picks the controller for a game's kind and hands it what it needs from the running play.
 * `ControlledGame` shows a titled loading frame while the controller suspends; inside it,
 * `Controller` builds one set of common props and the switch adds those that only some kinds take.
 * Handlers that do not apply are left undefined, so a controller can tell what to offer.
 */
import { type ReactNode, Suspense } from 'react';
import { sendMessage } from '@/backend/data/messages';
import type { CircleGame, GameKind } from '@/backend/models/game';
import { GameFrame } from '@/games/kit/frame/GameFrame';
import { leaveCircleGame } from '../data/circleGames';
import { canLeave, canRematch } from '../model/circleGame';
import { GAME_NAME } from '../model/gameKinds';
import { GameLoading } from './GameUnread';
import type { ControllerProps, GameControllerProps } from './gameProps';
import { CONTROLLERS } from './kinds';
import type { Play } from './play';
import { gameRoads } from './roads';

type Kind = keyof ControllerProps;

/**
 * Narrows the type as well. `Object.hasOwn` ignores inherited keys. Ask this before drawing
 * `ControlledGame`, which shows nothing for a kind that has no case below.
 */
export const hasController = (kind: GameKind): kind is Kind => Object.hasOwn(CONTROLLERS, kind);

export const leaveFallback = "You're still in the game. Try again.";

/** What the button for another game is called, where the controller has no words of its own. */
const AGAIN: { [K in GameKind]?: string } = {
  mostlikely: 'Play again',
  rather: 'Play again',
  thisorthat: 'Play again',
  draw: 'Another game',
  truths: 'Another round',
};

type Props = {
  play: Play;
  pill: ReactNode;
  strip: ReactNode;
  onVoice: () => void;
  refresh: () => Promise<void>;
};

/** A kind that draws its whole screen itself. */
export function ControlledGame(props: Props) {
  const loading = (
    <GameFrame title={GAME_NAME[props.play.game.kind]}>
      <GameLoading />
    </GameFrame>
  );
  return (
    <Suspense fallback={loading}>
      <Controller {...props} />
    </Suspense>
  );
}

function Controller({ play, pill, strip, onVoice, refresh }: Props) {
  const { game, me, nextId, headToHead, room } = play;
  const { kind, circleId } = game;
  const roads = gameRoads(headToHead);
  // Stays empty without a room, and `onGuess` and `onPost` then do too. The send is awaited, so a
  // failure reaches whoever posts.
  const post = room && (async (text: string) => void (await sendMessage(room.id, room.memberId, text)));
  // Draw, story and truths go back to the hub of their circle, other kinds to where `toGames`
  // leads. `againLabel` tests `nextId` just as `onAgainOf` does, so the words and the action of
  // the button agree.
  const common: GameControllerProps = {
    game,
    me,
    nameOf: play.plainName,
    right: pill,
    strip,
    onBack: kind === 'draw' || kind === 'story' || kind === 'truths' ? () => roads.toHub(circleId) : play.toGames,
    onLeave: canLeave(game, me) ? () => play.act('leave', () => leaveCircleGame(game.id), leaveFallback) : undefined,
    onAgain: onAgainOf(game, play),
    againLabel: nextId ? 'Go to the new game' : AGAIN[kind],
    busy: play.busy,
    error: play.error,
    refresh,
  };
  // Written out kind by kind so that the compiler checks the extra props of each controller. A new
  // controller needs its own case here, or its screen stays empty.
  switch (kind) {
    case 'mostlikely':
      return <CONTROLLERS.mostlikely {...common} />;
    case 'draw':
      return <CONTROLLERS.draw {...common} />;
    case 'truths':
      return <CONTROLLERS.truths {...common} />;
    case 'blockade':
      return <CONTROLLERS.blockade {...common} headToHead={headToHead} hasStrip={play.hasStrip} />;
    case 'hotcold':
      return <CONTROLLERS.hotcold {...common} headToHead={headToHead} />;
    case 'thisorthat':
      return <CONTROLLERS.thisorthat {...common} couple={headToHead} onTalk={() => roads.toChat(circleId)} />;
    case 'rather': {
      const onGuess = post && ((text: string) => post(`My guess why: ${text}`));
      return <CONTROLLERS.rather {...common} couple={headToHead} onVoice={onVoice} onGuess={onGuess} />;
    }
    case 'story': {
      // The story takes neither of these two props; it offers a sequel instead, which opens the
      // hub with a story ready to start.
      const { onAgain: _, againLabel: __, ...story } = common;
      return <CONTROLLERS.story {...story} onPost={post} onSequel={() => roads.toHub(circleId, { start: 'story' })} />;
    }
    default:
      return null;
  }
}

function onAgainOf(game: CircleGame, { nextId, me, toGame, rematch }: Play): (() => void) | undefined {
  // A next game that exists already comes first, so the user joins it in place of making a second
  // one. Otherwise a rematch is offered only where `canRematch` allows it.
  if (nextId) return () => toGame(nextId);
  return canRematch(game, me) ? rematch : undefined;
}
