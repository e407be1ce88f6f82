/*
 * Runs the game data calls as two people, Ada and Noor, over one backend, and checks on one side
 * what the other side did. A test makes a room first, then takes a game through starting, joining
 * where it is needed, moves and an end. What comes through a feed arrives in its own time and is
 * therefore awaited with `vi.waitFor`, while plain reads are checked at once.
 */
import { expect, vi } from 'vitest';
import type { CircleGame } from '@/backend/models/game';
import type { Room } from '@/rooms/room';
import { createStore } from '@/store';
import { withPeople } from '@/testing/people';
import { room } from '../../../../supabase/tests/kit';
import { scoreTable } from '../model/scoreboard';

/**
 * The exports are spread into one object for each person, so two modules exporting the same name
 * would leave only the later one.
 */
const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./anyCircleGame')),
  ...(await import('./circleGames')),
  ...(await import('./coupleGames')),
  ...(await import('./lobbies')),
  ...(await import('./scores')),
  ...(await import('@/games/party/trivia/circleTrivia')),
}));

it('tells members of a game from its lobby to the scoreboard', async ({ backend, ada, noor }) => {
  const { id } = await room(backend.db, 'friends', [ada, noor]);
  const rooms = createStore<Room[]>([]);
  const heard: CircleGame[] = [];
  const missed = vi.fn<() => void>();
  const stops = [
    noor.onAnyCircleGame(rooms, (game) => heard.push(game), missed),
    noor.onScores(id, noor.id, () => scores()),
  ];
  // The arrow above looks this up only when it is called. Passed directly, it would be read before
  // its declaration and throw.
  const scores = vi.fn<() => void>();
  rooms.set([{ id, kind: 'friends' } as Room]); // the feed opens once there is a room to name
  // `onMissed` comes when the feed has joined. A game started earlier could change before anybody
  // listens.
  await vi.waitFor(() => expect(missed).toHaveBeenCalled());

  const game = await ada.startCircleGame(id, 'dice', false);
  const startsAt = await ada.openLobby(game, 60);
  await vi.waitFor(() =>
    expect(heard.at(-1)).toMatchObject({ id: game, players: [ada.id], startsAt: expect.any(Number) }),
  );
  expect(await noor.listLiveLobbies()).toMatchObject([{ id: game, circleId: id }]);
  expect(Math.floor((await noor.readCircleGame(game))?.startsAt ?? 0)).toBe(startsAt);
  await noor.muteGame(game, true);
  // Noor counts as having seen the lobby after muting it, with no call of `gameSeen`. `mutedByMe`
  // is about whoever asks.
  expect(await noor.lobbyRoster(game)).toEqual({
    people: [
      { userId: ada.id, state: 'in' },
      { userId: noor.id, state: 'seen' },
    ],
    mutedByMe: true,
  });

  await noor.joinCircleGame(game);
  await ada.beginCircleGame(game);
  expect(await ada.rollCircleDice(game)).toEqual([expect.any(Number), expect.any(Number)]);
  await expect(ada.rollCircleDice(game)).rejects.toMatchObject({ message: 'already_rolled' });
  // One roll each ends the game. The dice decide between a win and a draw, so either is accepted.
  await noor.rollCircleDice(game);
  await vi.waitFor(() => expect(heard.at(-1)?.status).toMatch(/won|draw/));
  await vi.waitFor(() => expect(scores).toHaveBeenCalled());
  expect(scoreTable(await noor.readScoreboard(id), 'dice')).toHaveLength(2);
  expect(await noor.readLeaderboard(id)).toContainEqual(expect.objectContaining({ userId: ada.id, playedMonth: 1 }));

  await ada.askScoreReset(id);
  // Ada agreed by asking, so only Noor is waited for and her answer completes the reset.
  const { requestId, waiting, mineToAgree } = await noor.readResetState(id);
  expect([waiting, mineToAgree]).toEqual([[noor.id], true]);
  expect(await noor.agreeScoreReset(requestId ?? '')).toBe('done');
  expect(await ada.readResetState(id)).toMatchObject({ requestId: null, scoresSince: expect.any(Number) });
  stops.forEach((stop) => stop());
});

it('asks a question of the bank, and tells what was right only after an answer', async ({ backend, ada, noor }) => {
  const { id } = await room(backend.db, 'friends', [ada, noor]);
  const game = await ada.startCircleTrivia(id, 'category.food', false);
  await noor.joinCircleGame(game);
  expect(await ada.readCircleTriviaQuestion(game)).toBeNull();
  await ada.beginCircleGame(game);
  expect(await ada.readCircleTriviaQuestion(game)).toMatchObject({ round: 0, options: { length: 4 } });
  expect(await ada.liveRightAnswer(game, 0)).toBeNull();
  const right = await ada.answerCircleQuestion(game, 0, 2);
  // The right option is unknown here, so the two answers are compared: if it is 2, both sides are
  // true, and if it is 1, both are false.
  expect((await ada.liveRightAnswer(game, 0)) === 2).toBe(right);
});

it('keeps a couple’s board the same on both phones, and leads on to the rematch', async ({ backend, ada, noor }) => {
  const { id } = await room(backend.db, 'couple', [ada, noor]);
  const game = await ada.startGame(id, 'tictactoe');
  expect(await noor.startGame(id, 'tictactoe')).toBe(game);
  await ada.playMove(game, 4); // before anybody listens
  const boards: string[] = [];
  const next = { made: vi.fn<(id: string) => void>(), known: vi.fn<(id: string) => void>() };
  const stops = [noor.onGame(game, ({ board }) => boards.push(board.join(''))), noor.onRematch(game, next)];
  // The feed tells only updates from now on, so this board comes from the read on joining. Ada's
  // move 4 is the middle cell, the fifth character.
  await vi.waitFor(() => expect(boards).toEqual(['000010000']));
  await noor.playMove(game, 0);
  await vi.waitFor(() => expect(boards.at(-1)).toBe('200010000'));
  await ada.forfeitGame(game);
  const again = await ada.rematchGame(game);
  await vi.waitFor(() => expect(next.made).toHaveBeenCalledWith(again));
  // A new listener's first read already finds the rematch, which goes to `known`, so `made` stays
  // at one call.
  stops.push(noor.onRematch(game, next));
  await vi.waitFor(() => expect(next.known).toHaveBeenCalledWith(again));
  expect(next.made).toHaveBeenCalledTimes(1);
  expect(await noor.recentGames(id)).toMatchObject([{ id: again }, { id: game, endedBy: ada.id }]);
  stops.forEach((stop) => stop());
});
