import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { CircleGame } from '@/backend/models/game';
import { inviteOf } from '@/games/party/decks/triviaInvite';
import { leaveCircleGame, onCircleGame } from '@/games/sessions/data/circleGames';

/** Leaves a game that nobody of this screen plays. */
const leave = (gameId: string) => void leaveCircleGame(gameId).catch(reported('couples.trivia.close'));

/** Keeps the one game that stands open for the partner. What comes after it was closed is left at once. */
function createInvitation(show: (gameId: string | null) => void) {
  let latest = 0;
  let current: string | null = null;
  /** "left" for a live game, or "gone" in any other way. */
  let screen: 'here' | 'left' | 'gone' = 'here';
  function letGo(): string | null {
    const held = current;
    latest++;
    current = null;
    return held;
  }
  function close() {
    const held = letGo();
    show(null);
    if (held) leave(held);
  }
  return {
    open(start: () => Promise<string>) {
      if (screen !== 'here') return;
      const mine = latest;
      start().then((id) => {
        if (mine !== latest) return leave(id);
        current = id;
        show(id);
      }, reported('couples.trivia.invite'));
    },
    close,
    /** Gives it up without leaving it, and answers it. */
    letGo,
    /** Has it back after `letGo`. */
    takeBack(gameId: string | null) {
      current = gameId;
      if (screen === 'gone') close();
    },
    /** Opens a live game in place of this screen, once; if that is gone, nobody is there to play. */
    goTo(gameId: string) {
      if (screen === 'gone') return leave(gameId);
      if (screen === 'left') return;
      screen = 'left';
      letGo();
      router.replace({ pathname: '/couples/play/[id]', params: { id: gameId } });
    },
    enter() {
      screen = 'here';
      return () => {
        if (screen === 'here') screen = 'gone';
        close();
      };
    },
  };
}

/** The live game that invites the partner while the user plays alone. */
export function useInvitation() {
  const [id, setId] = useState<string | null>(null);
  const [game, setGame] = useState<CircleGame | null>(null);
  const [invitation] = useState(() => createInvitation(setId));
  useEffect(() => invitation.enter(), [invitation]);
  useEffect(() => {
    if (id !== null) return onCircleGame(id, setGame);
  }, [id]);
  return { id, state: inviteOf(game?.id === id ? game : null), invitation };
}
