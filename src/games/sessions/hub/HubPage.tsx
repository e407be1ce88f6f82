/*
 * Lays out a circle's games hub from props alone; reading, starting and navigating are left to the
 * callbacks. sortGames splits the games twice: Featured takes the user's own game or one to join,
 * and Going lists the lobbies and what others play. Below them come the prompt setting, when it is
 * known, and the scoreboard, which reads again when a finished game changes.
 */
import { View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import type { CircleGame, GameKind } from '@/backend/models/game';
import { counted } from '@/counted';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { PartyTier } from '@/games/board/party-table/partyMaths';
import type { PartyState } from '@/games/board/party-table/partyTable';
import { GameGlyph } from '@/games/kit/glyphs/GameGlyph';
import { useBack } from '@/ui/back';
import { Button } from '@/ui/dev2/Button';
import { ListGroup } from '@/ui/dev2/ListGroup';
import { ListRow } from '@/ui/dev2/ListRow';
import { SegmentedGlass } from '@/ui/dev2/Segmented';
import { canJoin, isSeated, seated } from '../model/circleGame';
import { GAME_NAME, KINDS, SCORED } from '../model/gameKinds';
import { seatsLine } from '../model/gameLines';
import { gameTitle, HUB_SUBTITLE, isDue, kindMeta, playersLine, sortGames } from './hubGames';
import { HubBlock, HubGrid, HubHead, LobbyLine, LobbyLoading, LobbyPage, LobbyPill, LobbySection } from './hubParts';
import { OpenLobbyCard } from './OpenLobbyCard';
import { Scoreboard } from './Scoreboard';

type Props = {
  circleId: string;
  /** The circle's. */
  name: string;
  me: string | null;
  /** The member's name, or "Someone". */
  nameOf: (userId: string | null) => string;
  /** How many there are in the circle. */
  people: number;
  /** The latest change first; null until they are known. */
  games: readonly CircleGame[] | null;
  /** Why they couldn't be read the last time. */
  failure: unknown;
  onRetry: () => void;
  /**
   * While true, the tiles of the grid have no onPress, so a second press can't start another game.
   * The featured card and the rows still open theirs.
   */
  busy: boolean;
  error: string | null;
  timed: boolean;
  onTimed: (timed: boolean) => void;
  party: PartyState | null;
  onTier: (tier: PartyTier) => void;
  onKind: (kind: GameKind) => void;
  onGame: (gameId: string) => void;
};

export function HubPage(props: Props) {
  const { circleId, name, me, games, people, failure, busy, timed, party } = props;
  const back = useBack();
  // A failed action comes before a failed read, since only one line is shown. With games at hand
  // that line stands below them; the button to try again appears only when there are none.
  const error = props.error ?? (failure ? humanError(failure, "We couldn't load the games. Try again.") : null);
  // The latest updatedAt of these becomes the scoreboard's tick, so a game that ends makes it read
  // again. Results at 50 and 80 give 80; the leading 0 in Math.max stands in when there are none,
  // where the answer would otherwise be -Infinity.
  const results = games?.filter(({ status }) => status === 'won' || status === 'draw') ?? [];
  // The count waits for the games, because people may still be 0 while the members are being read.
  const head = games ? `${name} · ${counted(people, 'person', 'people')}` : name;
  return (
    <LobbyPage onBack={back.show ? back.go : undefined} head={<HubHead kicker={head} />}>
      {games ? (
        <>
          <Featured {...props} games={games} />
          <HubBlock>
            <SegmentedGlass
              items={CLOCKS}
              value={timed ? 'timed' : 'untimed'}
              onChange={(clock) => props.onTimed(clock === 'timed')}
            />
          </HubBlock>
          <HubBlock top={12}>
            <HubGrid
              games={KINDS.map((kind) => ({
                key: kind,
                meta: kindMeta(kind, timed),
                name: GAME_NAME[kind],
                sub: HUB_SUBTITLE[kind],
                onPress: busy ? undefined : () => props.onKind(kind),
              }))}
            />
          </HubBlock>
        </>
      ) : (
        !failure && (
          <HubBlock>
            <LobbyLoading />
          </HubBlock>
        )
      )}
      {error && (
        <HubBlock top={12}>
          <LobbyLine tone="error">{error}</LobbyLine>
        </HubBlock>
      )}
      {!games && failure ? (
        <HubBlock top={12}>
          <Button variant="secondary" label="Try again" onPress={props.onRetry} />
        </HubBlock>
      ) : null}
      {games && <Going {...props} games={games} />}
      {party && (
        <LobbySection title="Truth or dare prompts">
          <SegmentedGlass
            items={TIERS}
            value={party.setting === 'bold' ? 'bold' : 'friendly'}
            onChange={(tier) => props.onTier(tier)}
          />
          <LobbyLine>
            {party.setBy
              ? `${youOr(props)(party.setBy)} set this. Anyone here can change it.`
              : 'Anyone here can change this.'}
          </LobbyLine>
        </LobbySection>
      )}
      <LobbySection>
        <Scoreboard
          roomId={circleId}
          kinds={SCORED}
          me={me}
          nameOf={props.nameOf}
          tick={Math.max(0, ...results.map(({ updatedAt }) => updatedAt))}
        />
      </LobbySection>
    </LobbyPage>
  );
}

/**
 * The keys are turned into the boolean timed on the way out and back from it on the way in, and
 * kindMeta gets it too, so the grid follows the switch.
 */
const CLOCKS = [
  { key: 'untimed', label: 'Untimed' },
  { key: 'timed', label: 'Timed' },
] as const;

/**
 * Any party setting other than 'bold' selects Friendly.
 */
const TIERS = [
  { key: 'friendly', label: 'Friendly' },
  { key: 'bold', label: 'Bold' },
] as const;

/**
 * Props once the games are there. HubPage passes the checked list after the spread, so it replaces
 * the one that could be null.
 */
type Known = Props & { games: readonly CircleGame[] };

/**
 * Takes the props first, so that the result is a plain naming function to hand to playersLine or
 * map. With me null nobody is 'You'.
 */
const youOr =
  ({ me, nameOf }: Props) =>
  (userId: string) =>
    userId === me ? 'You' : nameOf(userId);

/** The game that the user plays, or else one that they can join. */
function Featured(props: Known) {
  const { games, me, nameOf, onGame } = props;
  const { own, joinable } = sortGames(games, me);
  // A game of the user's own comes before one to join, even when both exist.
  const game = own ?? joinable;
  if (!game) return null;
  const title = gameTitle(game);
  // The faces get real names, not 'You'; the card receives me separately to tell which one is the
  // user.
  const people = seated(game).map((userId) => ({ userId, name: nameOf(userId) }));
  const card = { people, me, onPress: () => onGame(game.id) };
  // Comparing with own tells which of the two was chosen: if own is undefined, game is the
  // joinable one and this is false.
  if (game === own) {
    const players = playersLine(game, youOr(props));
    const mine = isDue(game, me);
    const label = `Playing now. ${title}. ${players}. ${mine ? 'Your turn' : 'Open the game'}`;
    return <OpenLobbyCard {...card} title={title} line={players} pill={mine ? 'Your turn' : 'Open'} label={label} />;
  }
  // The card shows the names joined with ' + ', as in 'You + Someone', and then the seats. The
  // spoken label leaves the names out and ends with what the press does.
  const seats = seatsLine(game);
  return (
    <OpenLobbyCard
      {...card}
      title={`${title} is open`}
      line={`${seated(game).map(youOr(props)).join(' + ')} · ${seats}`}
      pill="Join"
      label={`${title} is open. ${seats}. Join`}
    />
  );
}

/** The lobbies, and the games that others play. */
function Going(props: Known) {
  const { games, me, onGame } = props;
  const ink = useDev2().accent.text;
  const { lobbies, own, others } = sortGames(games, me);
  // Shared by both lists, so a timed game is marked alike in each: one that the user began reads
  // 'Timed. You started it.' and then its seats. Without a pill an empty View fills the trailing
  // place and nothing is said for it.
  const rowOf = (game: CircleGame, line: string, pill: string | null) => (
    <ListRow
      key={game.id}
      icon={<GameGlyph kind={game.kind} size={17} color={ink} />}
      title={gameTitle(game)}
      sub={`${game.timed ? 'Timed. ' : ''}${line}`}
      trailing={pill ? <LobbyPill label={pill} /> : <View />}
      trailingSaid={pill}
      onPress={() => onGame(game.id)}
    />
  );
  // The first match decides each pill, so the order counts. A lobby says 'Join' before 'You're
  // in', and has no pill if neither holds. A running game says 'Your turn' before 'Playing',
  // because a seated player can be due as well, and 'Watch' is left for everyone else. The user's
  // own game is not listed; it only changes the heading and the empty line.
  return (
    <>
      <LobbySection title="Waiting for players">
        {lobbies.length === 0 ? (
          <LobbyLine>No games waiting.</LobbyLine>
        ) : (
          <ListGroup>
            {lobbies.map((game) =>
              rowOf(
                game,
                `${youOr(props)(game.players[0] ?? '')} started it. ${seatsLine(game)}.`,
                canJoin(game, me) ? 'Join' : isSeated(game, me) ? "You're in" : null,
              ),
            )}
          </ListGroup>
        )}
      </LobbySection>
      <LobbySection title={own ? 'Also playing' : 'Playing now'}>
        {others.length === 0 ? (
          <LobbyLine>{own ? 'No other games going.' : 'No games going.'}</LobbyLine>
        ) : (
          <ListGroup>
            {others.map((game) =>
              rowOf(
                game,
                playersLine(game, youOr(props)),
                isDue(game, me) ? 'Your turn' : isSeated(game, me) ? 'Playing' : 'Watch',
              ),
            )}
          </ListGroup>
        )}
      </LobbySection>
    </>
  );
}
