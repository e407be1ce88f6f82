/*
 * Lets a couple start or resume games from tiles and rows. Two sources feed it: games holds the
 * couple games, tables the table games, and each has its own start call and its own screen. A tile
 * or row looks for an active game of its kind first; if there is one a press opens it, otherwise
 * the press starts or sets up a new one. Both sources are reduced to Going, so one tile can show
 * either.
 */
import { type Href, router } from 'expo-router';
import type { CircleGame, CoupleGame, GameKind } from '@/backend/models/game';
import { circleSnapshot, coupleSnapshot, type GameSnapshot, isMyTurn } from '@/backend/models/gameSnapshot';
import { RoomList, RoomSection } from '@/couples/kit/cards';
import { RoomToggle } from '@/couples/kit/choices';
import { RoomError } from '@/couples/kit/feedback';
import { spicyLine } from '@/games/board/party-table/partyMaths';
import { readPartyState, setSpicy, startCoupleTable } from '@/games/board/party-table/partyTable';
import { GameGlyph } from '@/games/kit/glyphs/GameGlyph';
import { Die, Fork, Heart, HeatRings, Info, SplitCard, WallGrid } from '@/games/kit/glyphs/icons';
import { RoomGameTile, RoomGameTiles } from '@/games/kit/gm/RoomGameTile';
import { useReading } from '@/rooms/useReading';
import type { Icon } from '@/ui/icon';
import { startGame } from '../data/coupleGames';
import { GAME_NAME } from '../model/gameKinds';
import { refusalLine, refusalOf } from '../model/refusals';
import type { Pair } from './coupleRounds';
import { GameRow } from './GameRow';
import { useAttempts } from './attempts';

/**
 * Both lists may hold finished games; only those with the status 'active' are looked at here.
 */
type Props = Pair & { games: readonly CoupleGame[]; tables: readonly CircleGame[] };

/** A game that goes on, as a tile or a row shows it. */
type Going = { id: string; snapshot: GameSnapshot; moves?: number };

// Whoever starts a game that the partner starts, too, may be on its way there already: a push would open it twice.
const openTable = (id: string) => router.navigate({ pathname: '/couples/play/[id]', params: { id } });
const openGame = (id: string) => router.navigate({ pathname: '/couples/game/[id]', params: { id } });

const BLOCKED = "Games aren't available between you two right now.";

export function PlayTogether({ roomId, me, partner, games, tables }: Props) {
  // One attempt state serves the starts and the spicy switch, so a single error line under the
  // tiles speaks for all of them.
  const { busy, error, run } = useAttempts();
  const party = useReading(() => readPartyState(roomId), 'couples.tables.party');

  const table = (kind: GameKind): Going | null => {
    // The first active one in the list's order wins if there are several. A finished game doesn't
    // match, so its tile offers 'Start' again.
    const game = tables.find((each) => each.kind === kind && each.status === 'active');
    return game ? { id: game.id, snapshot: circleSnapshot(game) } : null;
  };
  const begin = (kind: CoupleGame['kind']) =>
    void run({
      where: 'couples.game.start',
      // The game opens only after startGame has answered with an id; if it fails, the user stays
      // here and sees the error.
      act: async () => openGame(await startGame(roomId, kind)),
      fallback: "The game didn't start. Try again.",
      // A block gets its own sentence that speaks of the two of them; any other error is put to
      // refusalLine.
      sentenceOf: (why) => (refusalOf(why) === 'blocked' ? BLOCKED : refusalLine(why)),
    });
  // The type is taken from startCoupleTable's second parameter, so the kinds allowed here follow
  // that function.
  const beginTable = (kind: Parameters<typeof startCoupleTable>[1]) =>
    void run({
      where: 'couples.table.start',
      act: async () => openTable(await startCoupleTable(roomId, kind)),
      fallback: "The game didn't start. Try again.",
    });
  const spicy = (on: boolean) => {
    // The switch is compared with the last value read, so choosing what is already stored makes no
    // request.
    if (party.answer?.spicyMine === on) return;
    void run({
      where: 'couples.spicy',
      // Reading again after the write is what moves the switch, since its value comes from party
      // and not from local state.
      act: async () => {
        await setSpicy(roomId, on);
        await party.load();
      },
      fallback: "That didn't change. Try again.",
    });
  };

  const tile = (kind: GameKind, going: Going | null, open: (id: string) => void, start: () => void) => {
    const title = GAME_NAME[kind];
    // False as well when no game is going, so a tile that says 'Start' is never hot.
    const isMine = !!going && isMyTurn(going.snapshot, me);
    const turn = isMine ? 'Your turn' : `${partner.name}'s turn`;
    // The moves are only spoken, not shown. The check is for undefined, so a game without a move
    // still says ', 0 moves so far'; table games carry no count and say nothing.
    const moves = going?.moves === undefined ? '' : `, ${going.moves} moves so far`;
    return (
      <RoomGameTile
        icon={(color) => <GameGlyph kind={kind} size={18} color={color} />}
        title={title}
        detail={going ? turn : 'Start'}
        hot={isMine}
        accessibilityLabel={going ? `${title}, ${turn}${moves}` : `Start ${title}`}
        onPress={() => (going ? open(going.id) : start())}
      />
    );
  };
  const gameTile = (kind: CoupleGame['kind']) => {
    const game = games.find((each) => each.kind === kind && each.status === 'active');
    // Unlike table, this adds the number of moves, which a couple game has at hand.
    const going = game ? { id: game.id, snapshot: coupleSnapshot(game), moves: game.moves } : null;
    return tile(kind, going, openGame, () => begin(kind));
  };
  // Limited to the two table games that start with one press and show whose turn it is.
  const tableTile = (kind: 'ayo' | 'truthdare') => tile(kind, table(kind), openTable, () => beginTable(kind));

  /** A game that is set up on a screen of its own, or goes on. */
  const tableRow = (icon: Icon, kind: GameKind, detail: string, start: () => void) => {
    const going = table(kind);
    if (!going) return <GameRow icon={icon} title={GAME_NAME[kind]} detail={detail} onPress={start} />;
    // Only blockade tells whose move it is. On the user's move its row reads 'Your move' with the
    // tag 'Your turn'; on the partner's, the partner's name with 'Open'. The other kinds say
    // 'Going now' and 'Open' whoever is due.
    const isMine = kind === 'blockade' && isMyTurn(going.snapshot, me);
    const state = kind !== 'blockade' ? 'Going now' : isMine ? 'Your move' : `${partner.name}'s move`;
    return (
      <GameRow
        icon={icon}
        title={GAME_NAME[kind]}
        detail={state}
        tag={isMine ? 'Your turn' : 'Open'}
        onPress={() => openTable(going.id)}
      />
    );
  };
  // Gives back a handler, so a row can name its target without moving there during the render.
  const to = (href: Href) => () => router.push(href);

  // The spicy row waits until party has been read, while the others are there from the start.
  // 'rather' has no setup screen among these rows: its press starts a table at once.
  return (
    <>
      <RoomSection title="Play together" />
      <RoomGameTiles>
        {gameTile('tictactoe')}
        {gameTile('connect4')}
        {tableTile('ayo')}
        {tableTile('truthdare')}
      </RoomGameTiles>
      {error && <RoomError>{error}</RoomError>}
      <RoomList>
        <GameRow icon={Die} title="Dice" detail="Roll for who picks dinner" onPress={to('/couples/dice')} />
        {tableRow(SplitCard, 'thisorthat', 'Quick picks, see who matches', to('/couples/this-or-that'))}
        {tableRow(WallGrid, 'blockade', 'Race across, wall each other in', to('/couples/blockade'))}
        {tableRow(HeatRings, 'hotcold', 'One hides, one follows the heat', to('/couples/hot-and-cold'))}
        {tableRow(Fork, 'rather', 'Pick a side, defend it', () => beginTable('rather'))}
        {party.answer && (
          <GameRow
            icon={Heart}
            title="Spicy truth or dare"
            detail={spicyLine({ mine: party.answer.spicyMine, partner: party.answer.spicyPartner }, partner.name)}
            right={
              <RoomToggle
                label="Spicy truth or dare, just for you two"
                value={party.answer.spicyMine}
                onChange={spicy}
                disabled={busy}
              />
            }
          />
        )}
        <GameRow icon={Info} title="Trivia night" detail="Pick any subject" onPress={to('/couples/trivia/new')} last />
      </RoomList>
    </>
  );
}
