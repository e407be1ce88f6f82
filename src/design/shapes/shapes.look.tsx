/*
 * Lays out the avatars in their variants for a look by eye: tones, rings, stripes, photos, dots, a
 * broken photo, a size of zero and stacks. Two exported views draw the same rows, once in the
 * surrounding palette and once in a couples room with the ocean accent. The photo is painted when
 * the module loads, and the rows share it.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { Kicker } from '@/design/type/headings';
import { Hex, RingedHex } from './Hex';
import { HexStack } from './HexStack';

const tones: Dev2Tone[] = ['sage', 'rose', 'sand', 'ink', 'gold', 'neutral', 'you'];
/**
 * Paired with the tones by index, so both lists need the same length. The odd ones try `initialOf`
 * on signs made of several code points and on an accent; the empty one shows no letter.
 */
const names = ['Ada', 'Ben', 'Cleo', '👩‍👩‍👧 us', 'élodie', '', '🇩🇪'];

/** A portrait, taller than the hexagon: sky, hill and sun. Painted, because a browser stretches drawings instead. */
function paintPhoto() {
  // At 72 wide the hexagon is 81 high, so the photo is scaled by 1.2 to 72 by 144 and loses 31.5
  // at the top and bottom. The sun stays in view.
  const canvas = Object.assign(document.createElement('canvas'), { width: 60, height: 120 });
  const paint = canvas.getContext('2d');
  // Without a photo the avatars fall back to their letter, if they have one.
  if (!paint) return null;
  for (const [colour, shape] of [
    ['#7db7e8', 'M0 0H60V120H0z'],
    ['#fff3b0', 'M16 50a14 14 0 1 0 28 0a14 14 0 1 0-28 0'],
    ['#3c7a4f', 'M0 80 60 60V120H0z'],
  ] as const) {
    paint.fillStyle = colour;
    paint.fill(new Path2D(shape));
  }
  return canvas.toDataURL();
}

const photo = paintPhoto();

export const Hexagons = () => <People />;
export const HexagonsInARoom = () => (
  <Dev2Scope variant="room" shared="ocean">
    <People />
  </Dev2Scope>
);

/**
 * A component of its own because `useDev2` reads the nearest scope above it: called in
 * `HexagonsInARoom` itself, it would miss the room's palette.
 */
function People() {
  return (
    <View style={{ flex: 1, padding: 20, gap: 10, backgroundColor: useDev2().page }}>
      <Row name="Tones">
        {tones.map((tone, i) => (
          <Hex key={tone} size={40} tone={tone} letter={names[i]} />
        ))}
      </Row>
      <Row name="Rings">
        {tones.map((tone, i) => (
          <RingedHex key={tone} size={40} tone={tone} letter={names[i]} />
        ))}
      </Row>
      <Row name="Stripes, photo, ring and photo, all with a dot">
        <Hex size={72} tone="sage" letter="Ada" stripes dot />
        <Hex size={72} tone="rose" letter="Ada" uri={photo} dot="#3FA34D" />
        <RingedHex size={72} tone="rose" uri={photo} dot />
        <RingedHex size={72} tone="you" letter="Me" stripes ringWidth={6} />
      </Row>
      <Row name="A photo that doesn't load, a size of 0">
        <Hex size={72} tone="sand" letter="Ada" uri="data:image/png,nothing" />
        <Hex size={0} letter="Ada" />
      </Row>
      <Row name="Several">
        <HexStack people={tones.map((tone, i) => ({ id: tone, tone, letter: names[i], dim: i === 1 }))} />
        <HexStack
          size={44}
          overlap={12}
          max={7}
          people={tones.map((tone, i) => ({ id: tone, tone, letter: names[i], uri: i === 2 ? photo : null }))}
        />
      </Row>
    </View>
  );
}

function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={{ gap: 8 }}>
      <Kicker plain>{name}</Kicker>
      <View style={{ flexDirection: 'row', gap: 8, alignItems: 'center' }}>{children}</View>
    </View>
  );
}
