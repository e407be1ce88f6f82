/*
 * Lets somebody try out the Ayo board, a die and a bottle, with all state held in the components.
 * A tap on a pit sows at once and passes the turn. The die and the bottle first go into their
 * moving state, and a timer then brings a random result that lets them come to rest. Those timers
 * are cleared when the panel goes.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { AyoBoard3D } from '@/games/board/ayo/AyoBoard3D';
import { ayoLegal, ayoSowSteps, ayoStart, storeOf } from '@/games/board/ayo/ayo';
import { Button } from '@/ui/dev2/Button';
import { Bottle3D } from './Bottle3D';
import { Die3D } from './Die3D';

const ROLL_MS = 900;
const SPIN_MS = 700;

/** The pieces of the games, to play with: nothing of it is kept or sent. */
export function Games3DKit() {
  return (
    <View style={styles.panel}>
      <Kicker>3D pieces</Kicker>
      <DText s="meta">Ayo: tap a lit pit; the seat to move alternates.</DText>
      <AyoPieces />
      <DieAndBottle />
    </View>
  );
}

type Ayo = { board: number[]; seat: 1 | 2; lastPit: number | null };
/**
 * A function, so that each new game gets a board of its own; `useState` calls it for the first
 * one.
 */
const newAyo = (): Ayo => ({ board: ayoStart(), seat: 1, lastPit: null });

function AyoPieces() {
  const [{ board, seat, lastPit }, setAyo] = useState(newAyo);
  // The turn passes after every sowing, from 1 to 2 and back, and the lit pits are then worked out
  // for the other seat.
  const sow = (pit: number) =>
    setAyo({ board: ayoSowSteps(board, seat, pit).board, seat: seat === 1 ? 2 : 1, lastPit: pit });
  return (
    <>
      <AyoBoard3D
        pits={board.slice(0, 12)}
        stores={[storeOf(board, 1), storeOf(board, 2)]}
        width={230}
        mySeat={seat}
        lastPit={lastPit}
        highlight={ayoLegal(board, seat)}
        onPitPress={sow}
      />
      <Button label="New board" variant="secondary" small onPress={() => setAyo(newAyo())} />
    </>
  );
}

function DieAndBottle() {
  const later = useLater();
  const [die, setDie] = useState({ value: 3, rolling: false });
  const [bottle, setBottle] = useState({ angle: 0, spinning: false });
  // The old value stays while the die is in the air. It has no `rollKey`, so the end of `rolling`
  // is what throws it, even where the same face comes again.
  function roll() {
    setDie((now) => ({ ...now, rolling: true }));
    // `Math.random()` stays below 1, so the floor gives 0 to 5 and the face 1 to 6.
    later(ROLL_MS, () => setDie({ value: 1 + Math.floor(Math.random() * 6), rolling: false }));
  }
  function spin() {
    setBottle((now) => ({ ...now, spinning: true }));
    // 0 to 359 is enough, as the bottle adds the whole turns it needs to go on clockwise.
    later(SPIN_MS, () => setBottle({ angle: Math.floor(Math.random() * 360), spinning: false }));
  }
  return (
    <>
      <View style={styles.pieces}>
        <Die3D size={96} {...die} />
        <Bottle3D size={160} {...bottle} />
      </View>
      <View style={styles.buttons}>
        <Button label="Roll" small onPress={roll} style={styles.half} />
        <Button label="Spin" small onPress={spin} style={styles.half} />
      </View>
    </>
  );
}

/** Timers that go with the panel. */
function useLater() {
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>());
  useEffect(() => {
    // The set itself is kept, not a copy, so timers started later are cleared too. Clearing one
    // that has already run does nothing.
    const running = timers.current;
    return () => running.forEach(clearTimeout);
  }, []);
  return (ms: number, act: () => void) => void timers.current.add(setTimeout(act, ms));
}

const styles = StyleSheet.create({
  panel: { gap: space[5] },
  pieces: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space[10] },
  buttons: { flexDirection: 'row', gap: space[5] },
  half: { flex: 1 },
});
