/*
 * Lays out the game pieces with fixed input, so that they can be looked at without a running game.
 * The exported components take no props and hand constants to the pieces: dice with each face or
 * none, dice that are still to land, bottle rings of two sizes, and the Ayo pictures.
 */
import { Image, View } from 'react-native';
import { AYO_MAP } from './ayoMap';
import { AYO_BOARD, AYO_SEEDS } from './ayoPictures';
import { BottleRing3D } from './BottleRing3D';
import { DiceStage } from './DiceStage';
import { Die3D } from './Die3D';
import { Games3DKit } from './Games3DKit';
import { LookPage, inRoom } from '@/testing/lookPage';

export const Panel = () => (
  <LookPage>
    <Games3DKit />
  </LookPage>
);
/**
 * Hands over the component itself, not an element, so inRoom decides where Panel is drawn.
 */
export const PanelInARoom = () => inRoom(Panel);

/**
 * The null at the end is a die with nothing to show. The second stage goes without faces and
 * rollKey, as before a first throw.
 */
export const Faces = () => (
  <LookPage>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 40, padding: 30 }}>
      {[1, 2, 3, 4, 5, 6, null].map((value) => (
        <Die3D key={value} value={value} size={60} />
      ))}
    </View>
    <DiceStage faces={[6, 2]} rollKey="a" landed caption="Noor rolled." />
    <DiceStage landed={false} caption="Nobody has rolled yet." />
  </LookPage>
);

/** As it first shows: the dice are on their way. */
export const Thrown = () => (
  <LookPage>
    <DiceStage faces={[3, 5]} rollKey="a" landed={false} caption="Sam rolls." />
  </LookPage>
);

const names: Record<string, string> = { a: 'Ada', b: 'Noor', c: 'Annabel-Christine', d: 'Sam' };
/**
 * A null id and an id without an entry both come out as 'Someone'; 'b' gives 'Noor'.
 */
const nameOf = (id: string | null) => names[id ?? ''] ?? 'Someone';
/**
 * Four colours twice over, one for each of the eight places in the larger ring.
 */
const colours = ['#E2674A', '#5B8DEF', '#3FA27A', '#B07CE8', '#E2674A', '#5B8DEF', '#3FA27A', '#B07CE8'];

/**
 * The larger ring has a null among its players and the same ids more than once, the smaller one
 * just two players.
 */
export const Rings = () => (
  <LookPage>
    <BottleRing3D
      board={[0, 0, 0, 0, 0, 0, 0, 0, 0, 0]}
      players={['a', 'b']}
      size={240}
      colours={colours}
      nameOf={nameOf}
    />
    <BottleRing3D
      board={[1, 0, 0, 0, 3, 14, 1, 2, 0, 0]}
      players={['a', null, 'c', 'd', 'b', 'a', 'b', 'c']}
      size={338}
      colours={colours}
      nameOf={nameOf}
    />
  </LookPage>
);

/**
 * The height follows from the picture's own proportions, so the board is not stretched at 300
 * wide.
 */
export const Board = () => (
  <LookPage>
    <Image source={AYO_BOARD} style={{ width: 300, height: (300 * AYO_MAP.image.height) / AYO_MAP.image.width }} />
    <View style={{ flexDirection: 'row' }}>
      {AYO_SEEDS.map((seed, index) => (
        <Image key={index} source={seed} style={{ width: 40, height: 40 }} />
      ))}
    </View>
  </LookPage>
);
