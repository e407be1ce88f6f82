/*
 * Draws the hexagon portraits and their stacks in many states on one page, so that they can be
 * compared by eye. One list of people, built once from the tones, feeds most of the rows. The same
 * page is exported twice, once bare and once inside a `CouplesRoom`, and it reads its ground
 * colour from whichever theme surrounds it. The edge cases stand beside the plain ones: a size of
 * 0, a photo that fails, and stacks from nobody up to 10,000.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { CouplesRoom } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { TONES } from '@/design/tokens/tones';
import { Text } from '@/design/type/Text';
import { Hex } from './Hex';
import { HexStack } from './HexStack';

/**
 * Chosen to be awkward for taking a first letter: lower case, an emoji joined from several code
 * points, an accent, an empty name and a flag made of two code points.
 */
const names = ['Ada', 'ben', '👩‍👩‍👧 us', 'élodie', '', '🇩🇪'];
/**
 * One person for each tone, matched by position. From the seventh tone on, `names[i]` would be
 * undefined and becomes an empty letter. The rows below use the tone as React key, so no tone may
 * occur twice.
 */
const people = TONES.map((tone, i) => ({ letter: names[i] ?? '', tone }));

/** A portrait, taller than the hexagon: sky, hill and sun. */
const photo = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" width="60" height="120"><rect width="60" height="120" fill="#7db7e8"/>
   <circle cx="30" cy="50" r="14" fill="#fff3b0"/><path d="M0 70 60 50V120H0z" fill="#3c7a4f"/></svg>`,
)}`;

export const Hexagons = () => <People />;
export const HexagonsInARoom = () => (
  <CouplesRoom shared="ocean">
    <People />
  </CouplesRoom>
);

function People() {
  return (
    <View style={{ flex: 1, padding: 22, gap: 14, backgroundColor: useTheme().c['bg.page'] }}>
      <Row name="Tones">
        {people.map((person) => (
          <Hex key={person.tone} size={40} {...person} />
        ))}
      </Row>
      <Row name="Rings">
        {people.map((person) => (
          <Hex key={person.tone} size={40} {...person} ring />
        ))}
      </Row>
      <Row name="A photo, one in a ring, one that doesn't load, a size of 0">
        <Hex size={72} letter="Ada" photoUri={photo} />
        <Hex size={72} letter="Ada" photoUri={photo} ring />
        <Hex size={72} letter="Ada" tone="sand" photoUri="data:image/png,nothing" />
        <Hex size={0} letter="Ada" />
      </Row>
      <Row name="Several">
        <HexStack people={people.slice(0, 1)} />
        <HexStack people={people.slice(0, 4)} />
        <HexStack people={people} />
        <HexStack people={Array.from({ length: 130 }, () => ({ letter: 'Ada', tone: 'rose' as const }))} />
      </Row>
      <Row name="Larger, one with a photo, 10,000 people, nobody">
        <HexStack size={48} people={people.map((person, i) => ({ ...person, photoUri: i === 1 ? photo : null }))} />
        <HexStack size={48} max={1} people={Array.from({ length: 10_000 }, () => ({ letter: 'Ada', tone: 'sage' }))} />
        <HexStack people={[]} />
      </Row>
    </View>
  );
}

function Row({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={{ gap: 8 }}>
      <Text variant="meta">{name}</Text>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12, alignItems: 'center' }}>{children}</View>
    </View>
  );
}
