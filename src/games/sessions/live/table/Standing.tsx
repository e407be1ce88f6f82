/*
 * Tells how a game stands: a sentence with a coloured dot, the seconds left, and short notes for
 * an untimed game or a watcher. The sentence is dropped where another part of the screen tells the
 * same, such as the versus header or a trivia question, while the clock and the notes can remain.
 * If none of them applies, nothing is drawn.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { partyStatus } from '@/games/board/party-table/partyMaths';
import { SeatDot } from '@/games/kit/board/dots';
import { askLine } from '@/games/party/decks/triviaInvite';
import { isCouple } from '@/rooms/roomKinds';
import { isSeated, secondsLeft, seatOf } from '../../model/circleGame';
import { isTwoPlayer, rotates } from '../../model/gameKinds';
import { statusLine } from '../../model/gameLines';
import type { Play } from '../play';
import { hasVersus } from './Versus';

/** When the clock of a move begins to warn. */
const LATE = 5;

/** How the game stands, in words and by its clock. */
export function Standing({ play }: { play: Play }) {
  const { game, me, now, seatColours } = play;
  const { c } = useTheme();
  const { kind, status, timed, turn } = game;
  const isTrivia = kind === 'trivia';
  const isActive = status === 'active';
  // Trivia keeps its sentence in the lobby, while an active game has no question yet, and when it
  // was abandoned; a question or a result replaces it.
  const saysSo = hasVersus(game) || (isTrivia && (isActive ? play.trivia.question !== null : hasResult(play)));
  // The trivia question brings its own timer bar, so its seconds are not repeated here.
  const left = isTrivia ? null : secondsLeft(game, now);
  const isUntimed = isActive && !timed && !isTrivia && !rotates(kind) && !hasVersus(game);
  const isWatching = isActive && !isTrivia && !isSeated(game, me);
  const takesTurns = isTwoPlayer(kind) || rotates(kind);
  // A colour needs an active game, a kind that takes turns and somebody whose turn it is;
  // otherwise null lets the words fall back to the primary text colour.
  const colour = isActive && takesTurns && turn ? (seatColours[seatOf(game, turn)] ?? null) : null;
  if (saysSo && left === null && !isUntimed && !isWatching) return null;
  return (
    <View style={styles.lines}>
      {!saysSo && (
        <View style={styles.status}>
          <SeatDot colour={colour} />
          <Text
            variant="title.bar"
            color={colour ?? c['text.primary']}
            accessibilityLiveRegion="polite"
            style={styles.words}
          >
            {standingLine(play)}
          </Text>
        </View>
      )}
      {left !== null && (
        <Text variant="display.2" tabular color={left <= LATE ? c['call.decline'] : c['gold.text']}>
          {left}s
        </Text>
      )}
      {isUntimed && <Text color={c['text.faint']}>Untimed.</Text>}
      {isWatching && <Text color={c['text.faint']}>Watching.</Text>}
    </View>
  );
}

const hasResult = ({ game }: Play): boolean => game.status === 'won' || game.status === 'draw';

function standingLine({ game, me, nameOf, room, dice }: Play): string | null {
  // The order decides. A rolling die must come before statusLine, which could otherwise tell the
  // outcome while the dice still move.
  if (rotates(game.kind) && game.status === 'active') return partyStatus(game, me, nameOf);
  if (dice.rolling) return 'The dice are rolling…';
  // In a couple's room askLine may word the invitation; null from it, or any other room, leads on
  // to the ordinary status line.
  const asked = room && isCouple(room) ? askLine(game, me, nameOf(game.players[0] ?? null)) : null;
  return asked ?? statusLine(game, me, nameOf);
}

const styles = StyleSheet.create({
  lines: { alignItems: 'center', gap: space[3] },
  status: { flexDirection: 'row', alignItems: 'center', gap: space[4], maxWidth: '100%' },
  words: { flexShrink: 1, textAlign: 'center' },
});
