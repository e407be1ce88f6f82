/*
 * Renders the games page of a circle and the home of a couple in fixed states, with made-up people
 * and answers. hub builds the first and gamesOf the second; each exported look passes just what
 * sets it apart. PeopleStage takes the answers by the name of the call, and those of a look are
 * spread last, so they replace the common ones.
 */
import type { ReactNode } from 'react';
import { AuthContext, type AuthContextValue, useAuth } from '@/account/AuthContext';
import type { CircleGame } from '@/backend/models/game';
import { Opened } from '@/circles/opened.fake';
import { PeopleStage } from '@/circles/people/people.fake';
import { CouplesHome } from '@/couples/room/CouplesHome';
import { CoupleLayers } from '@/couples/room/CoupleLayers';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { circleOf, idOf } from '@/testing/signedIn';
import { aGame } from '../model/circleGame.fake';
import { HubPage } from './HubPage';

const nothing = () => {};
/**
 * The long third name shows how a row copes when a name doesn't fit.
 */
const names = ['Ada', 'Noor', 'Annabel-Charlotte Featherstonehaugh', 'Sam', 'Bo', 'Chidi', 'Émile', 'Wilhelmina'];
/**
 * Ids count from 1, so Ada, who is the user in hub, is idOf(1).
 */
const people = names.map((name, at) => ({ userId: idOf(at + 1), name }));
const everybody = people.map(({ userId }) => userId);
/**
 * The defaults are there for the type, since an index may give undefined; with eight names they
 * aren't used.
 */
const [ada = '', noor = '', annabel = ''] = everybody;

const score = (user_id: string, kind: string, wins: number, draws: number, losses: number) => ({
  user_id,
  kind,
  wins,
  draws,
  losses,
});
/**
 * Kinds alternate and wins fall: Ada at 0 has 12 wins, 0 draws and 2 losses in tictactoe, Noor at
 * 1 has 11, 1 and 3 in dice.
 */
const scores = everybody.map((userId, at) => score(userId, at % 2 ? 'dice' : 'tictactoe', 12 - at, at, at + 2));
/**
 * Annabel asked and has agreed, so the other seven are waiting. Ada is one of them, which is why
 * mine_to_agree is true.
 */
const reset = {
  scores_since: '2026-03-03T12:00:00Z',
  request_id: idOf(70),
  asked_by: annabel,
  expires_at: '2030-01-09T12:00:00Z',
  agreed: [annabel],
  waiting: everybody.filter((id) => id !== annabel),
  waiting_hidden: 1,
  mine_to_agree: true,
};

type Looks = { games: readonly Partial<CircleGame>[] | null; count?: number; failure?: unknown; answers?: object };

function hub({ games, count = 8, failure, answers }: Looks) {
  // The first game is the newest: updatedAt falls from 100 by one each, and ids count from
  // idOf(20). The fields of a look come last and can replace either. Null stays null, which is not
  // the same as an empty list.
  const shown = games?.map((fields, at) => aGame({ id: idOf(at + 20), updatedAt: 100 - at, ...fields }));
  return (
    <PeopleStage answers={{ game_scoreboard: () => scores, game_reset_state: () => [], ...answers }}>
      <TriviaScope mode="group">
        <HubPage
          circleId={idOf(11)}
          name="The lighthouse keepers"
          me={ada}
          nameOf={(userId) => people.find((person) => person.userId === userId)?.name ?? 'Someone'}
          people={count}
          games={shown ?? null}
          failure={failure}
          onRetry={nothing}
          busy={false}
          error={null}
          timed={count > 1}
          onTimed={nothing}
          party={{
            tier: 'friendly',
            setting: 'friendly',
            setBy: annabel,
            setAt: null,
            spicyMine: false,
            spicyPartner: false,
          }}
          onTier={nothing}
          onKind={nothing}
          onGame={nothing}
        />
      </TriviaScope>
    </PeopleStage>
  );
}

/**
 * Puts the cases side by side: a game in which it is Ada's turn, one that everybody plays, an open
 * one without her, and one between two others. A reset waits for her answer as well.
 */
export const Busy = () =>
  hub({
    games: [
      { kind: 'connect4', players: [ada, annabel], turn: ada },
      { kind: 'trivia', pack: 'bank:category.food', seats: 8, players: everybody, timed: true },
      { kind: 'dice', status: 'open', seats: 8, players: [noor, annabel] },
      { kind: 'tictactoe', players: [noor, annabel], turn: noor },
    ],
    answers: { game_reset_state: () => [reset] },
  });
/**
 * Six people, Noor to Chidi, have joined, so Ada isn't in it and two of the eight seats are free.
 */
export const Invited = () =>
  hub({ games: [{ kind: 'dice', status: 'open', seats: 8, players: everybody.slice(1, 7), timed: true }] });
/**
 * One person also means that timed is false, and nobody has a score.
 */
export const Alone = () => hub({ games: [], count: 1, answers: { game_scoreboard: () => [] } });
export const Loading = () => hub({ games: null });
/**
 * Games are null here as in Loading; the failure alone tells the two apart.
 */
export const Failed = () => hub({ games: null, failure: new Error('no answer') });

const us = circleOf(1, 'Us', 'couple');
/**
 * Member ids are kept apart from user ids: the second person is idOf(102) as a member and idOf(2)
 * as a user.
 */
const member = (n: number, display_name: string) => ({
  member_id: idOf(n + 100),
  user_id: idOf(n),
  display_name,
  hex_tone: 'sage',
  is_self: n === 1,
});

/**
 * Replaces the session alone and keeps the rest of the surrounding context. The cast is needed
 * because the session has nothing but the user's id, which is that of member 1.
 */
function SignedIn({ children }: { children: ReactNode }) {
  const session = { user: { id: idOf(1) } } as AuthContextValue['session'];
  return <AuthContext value={{ ...useAuth(), session }}>{children}</AuthContext>;
}

const gamesOf = (partner: string, answers: object = {}) => (
  <PeopleStage
    rooms={[us]}
    answers={{
      constellation_members: () => [member(1, 'Ines'), member(2, partner)],
      constellation_ledger: () => [member(1, 'Ines'), member(2, partner)],
      couple_days_together: () => 12,
      couple_waiting: () => [
        { round: 'rather:r01', skipped: false },
        { round: 'likely:l07', skipped: false },
        { round: 'trivia:general', skipped: false },
      ],
      // The first two scores belong to idOf(1) and idOf(2), the same ids as the couple.
      game_scoreboard: () => scores.slice(0, 2),
      couple_games: () => [
        {
          id: idOf(31),
          kind: 'tictactoe',
          status: 'active',
          players: [idOf(1), idOf(2)],
          turn: idOf(1),
          moves: 4,
          updated_at: '2026-03-03T12:00:00Z',
        },
      ],
      ...answers,
    }}
  >
    <SignedIn>
      <CoupleLayers onExit={nothing}>
        <Opened by={{ place: 'games' }}>
          <CouplesHome />
        </Opened>
      </CoupleLayers>
    </SignedIn>
  </PeopleStage>
);

export const Couple = () => gamesOf('Noor');
/**
 * Nothing is waiting here, so the long name is seen without those rounds.
 */
export const CoupleWithLongName = () => gamesOf('Maximiliana Fernandes de', { couple_waiting: () => [] });

Invited.shortNames = / is open\. .+ Join$/; // whom one sees there is said in the lobby
