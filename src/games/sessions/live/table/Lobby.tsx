/*
 * Draws the controls of a game whose status is 'open': joining it, starting it, and a countdown
 * that starts it without a press. Both components read one play object and send their calls
 * through its act, with a step name, the call and a sentence for failure, while its busy flag
 * disables the buttons. No state is kept here, so what appears follows from game, me and now.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { PillButton } from '@/games/kit/gold/goldButtons';
import { beginCircleGame, joinCircleGame } from '../../data/circleGames';
import { openLobby } from '../../data/lobbies';
import { canBegin, canJoin, isSeated, seated, seatOf } from '../../model/circleGame';
import { LOBBY_SECONDS, lobbyClock } from '../../model/lobby';
import type { Play } from '../play';

/** From here on a countdown is said aloud. */
const SAID_FROM_MS = 10_000;

/** What can be done with a game that hasn't begun. */
export function Lobby({ play }: { play: Play }) {
  const { game, me, busy, act } = play;
  const { c } = useTheme();
  if (game.status !== 'open') return null;
  // The call is wrapped in a function, so act decides when it runs; calling joinCircleGame here
  // directly would send it before act could take charge.
  const join = () => act('join', () => joinCircleGame(game.id), "You didn't get a seat. Try again.");
  const begin = () => act('begin', () => beginCircleGame(game.id), "The game didn't start. Try again.");
  return (
    <>
      {canJoin(game, me) && <PillButton label={busy ? 'Joining…' : 'Join'} disabled={busy} onPress={join} />}
      {canBegin(game, me) && <PillButton label="Start the game" disabled={busy} onPress={begin} />}
      {game.seats !== 2 && <Countdown play={play} />}
      {!isSeated(game, me) && !canJoin(game, me) && (
        <Text color={c['text.faint']} style={styles.centred}>
          This game is full.
        </Text>
      )}
    </>
  );
}

function Countdown({ play: { game, me, now, busy, act } }: { play: Play }) {
  const { c } = useTheme();
  const clock = lobbyClock(game.startsAt, now);
  if (clock !== null) {
    // Both times are in milliseconds: with 10,000 left the line becomes a polite live region, with
    // 10,001 it is still silent.
    const isSoon = (game.startsAt ?? 0) - now <= SAID_FROM_MS; // or it would be read out for minutes
    return (
      <Text color={c['text.muted']} accessibilityLiveRegion={isSoon ? 'polite' : 'none'} style={styles.centred}>
        Starts by itself in {clock}.
      </Text>
    );
  }
  // Without a running countdown the offer goes to seat 0 alone; the others see nothing here until
  // one has been started.
  if (seatOf(game, me) !== 0) return null;
  const offer = seated(game).length > 1 ? 'Or let it start by itself.' : 'Let it start by itself.';
  return (
    <View style={styles.countdown}>
      <Text color={c['text.muted']} style={styles.centred}>
        {offer} Everyone here sees the countdown.
      </Text>
      <View style={styles.choices}>
        {LOBBY_SECONDS.map((seconds) => (
          <PillButton
            key={seconds}
            kind="secondary"
            label={`In ${seconds / 60} min`}
            disabled={busy}
            onPress={() => act('lobby', () => openLobby(game.id, seconds), "The countdown didn't start. Try again.")}
            style={styles.choice}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Each choice starts from a width of 92 and grows to fill its row; those that don't fit wrap onto
 * the next.
 */
const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  countdown: { gap: space[6] },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: space[4] },
  choice: { flexGrow: 1, flexBasis: 92, paddingHorizontal: space[4] },
});
