/*
 * Holds the state behind a circle's games hub: games, members, prompt setting, the clock choice
 * and the action in progress. Everything that starts a game goes through begin, which closes the
 * setup and opens the new game. The same hub object feeds the setups, and while one of them is
 * open it takes the place of HubPage.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import type { GameKind } from '@/backend/models/game';
import { readPartyState, setPartyTier } from '@/games/board/party-table/partyTable';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { roomMembers } from '@/rooms/members';
import { useReading } from '@/rooms/useReading';
import { startCircleGame } from '../data/circleGames';
import { canBeTimed } from '../model/gameKinds';
import { HubPage } from './HubPage';
import { useAttempts } from './attempts';
import { hasSetup, SetupOf, useSetups } from './Setups';
import type { TriviaStart } from './triviaStart';
import { useCircleGames } from './useGames';

type Props = {
  circleId: string;
  name: string;
  /** Opens the setup of a story at once. */
  startStory: boolean;
  /** Opens that of a trivia game. */
  startTrivia?: TriviaStart;
};

/** What is played in a circle, and what could be. */
export function Lobby({ circleId, name, startStory, startTrivia }: Props) {
  const me = useAuth().session?.user.id ?? null;
  const games = useCircleGames(circleId, 'groupGames.read');
  const members = useReading(() => roomMembers(circleId), 'groupGames.read');
  const party = useReading(() => readPartyState(circleId), 'groupGames.tier');
  // The address sets only the first value; after that the switch belongs to the user.
  const [timed, setTimed] = useState(startTrivia?.timed ?? false);
  const attempt = useAttempts();
  // The map is empty until the members are read, so nameOf answers 'Someone' for everybody until
  // then, and later for anyone who isn't a member.
  const names = new Map(members.answer?.map((member) => [member.userId, member.name]));
  const nameOf = (userId: string | null) => names.get(userId ?? '') ?? 'Someone';

  /** Opens the game that this starts. Answers whether there is one. */
  const begin = (
    step: string,
    start: () => Promise<string>,
    fallback = "The game didn't start. Try again.",
    sentenceOf?: (error: unknown) => string | null,
  ) =>
    attempt.run({
      where: `groupGames.${step}`,
      fallback,
      sentenceOf,
      // If start fails, neither step after it runs, so an open setup stays open with what was
      // chosen. setups is declared further down, which works because this runs after the render.
      async act() {
        const id = await start();
        setups.close();
        openPlay(id);
      },
    });
  // The switch may be on for a kind that has no clock; such a game starts untimed.
  const start = (kind: GameKind, pack?: string) =>
    void begin('start', () => startCircleGame(circleId, kind, timed && canBeTimed(kind), pack));

  const people = members.answer?.map(({ userId }) => ({ userId, name: nameOf(userId) })) ?? [];
  const myMemberId = members.answer?.find(({ userId }) => userId === me)?.memberId ?? null;
  const hub = { circleId, name, me, myMemberId, people, timed, setTimed, startTrivia, start, begin, attempt };
  const setups = useSetups(hub, startStory ? 'story' : startTrivia ? 'trivia' : null);
  // Hooks have to stay above this return, because React needs the same ones in the same order on
  // each render.
  if (setups.open) return <SetupOf setups={setups} hub={hub} />;

  // The failure shown can come from either read, so both are done again.
  const retry = () => {
    void games.load();
    void members.load();
  };
  // The games stay null until the members are known too, so names don't start out as 'Someone' and
  // change a moment later.
  return (
    <TriviaScope mode="group">
      <HubPage
        circleId={circleId}
        name={name}
        me={me}
        nameOf={nameOf}
        people={people.length}
        games={(members.answer && games.answer) ?? null}
        failure={games.error ?? members.error}
        onRetry={retry}
        busy={attempt.busy}
        error={attempt.error}
        timed={timed}
        onTimed={setTimed}
        party={party.answer ?? null}
        onTier={(tier) => {
          // Pressing the tier already set writes nothing, and so doesn't change who set it.
          if (tier === party.answer?.setting) return;
          void attempt.run({
            where: 'groupGames.setTier',
            fallback: "That didn't change. Try again.",
            // The setting is read back after the write, so the switch and the line on who set it
            // come from the stored state.
            async act() {
              await setPartyTier(circleId, tier);
              await party.load();
            },
          });
        }}
        onKind={(kind) => (hasSetup(kind) ? setups.show(kind) : start(kind))}
        onGame={openPlay}
      />
    </TriviaScope>
  );
}

const openPlay = (id: string) => router.push({ pathname: '/games/play/[id]', params: { id } });
