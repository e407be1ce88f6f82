/*
 * Draws one person, or both partners overlapping, as ringed hexagons with a picture address and an
 * initial handed to `HexFill`. `PairHexes` looks up a named size and passes its measures to two
 * `PairHex` elements, which choose their colours from the theme and the couple's ink. The hexagons
 * are hidden from screen readers, so the names have to be given by whatever stands around them.
 */
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { HexFill } from '@/design/shapes/HexFill';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Tone } from '@/design/tokens/dev2People';
import { DText } from '@/design/type/DText';
import { initialOf } from '@/design/type/initial';
import { useCouplesInk } from './couplesInk';

export type PairPerson = { name: string; uri?: string | null; tone?: ToneKey | null };

type HexProps = {
  person: PairPerson;
  /** The user, who has colours of their own. */
  me?: boolean;
  w: number;
  h: number;
  /**
   * The size within the ring. In `row`, 38 by 43 around 33 by 38 leaves 2.5 on each side.
   */
  inner: { w: number; h: number };
  /**
   * The line height is 1.2 times this, rounded: 14 gives 17. The letter ignores the phone's text
   * size, since the hexagon doesn't grow with it.
   */
  letterSize: number;
  stripes?: boolean;
  /** The accent, when it isn't given. */
  ring?: string;
};

/** One of the two, in a ring. */
export function PairHex({ person, me = false, w, h, inner, letterSize, stripes = false, ring }: HexProps) {
  const p = useDev2();
  const ink = useCouplesInk();
  // The user's own tone comes from the ink, and `person.tone` is ignored for them. A partner
  // without a tone gets the neutral one.
  const tone = me ? ink.meTone : dev2Tone(person.tone ?? 'neutral', p);
  const onStripes = me ? tone.fg : ink.word;
  return (
    <View aria-hidden style={{ width: w, height: h }}>
      <HexFill
        width={w}
        height={h}
        ground={tone.bg}
        stripes={stripes ? (me ? ink.meStripes : [p.chip, p.raised]) : undefined}
        uri={person.uri}
        ring={{ colour: ring ?? p.accent.base, inner }}
      >
        <View style={styles.letter}>
          <DText
            allowFontScaling={false}
            color={stripes ? onStripes : tone.fg}
            style={{ fontSize: letterSize, lineHeight: Math.round(letterSize * 1.2) }}
          >
            {initialOf(person.name)}
          </DText>
        </View>
      </HexFill>
    </View>
  );
}

/**
 * A pair is twice `w` less `overlap` wide: a `row` pair takes 76 - 9 = 67.
 */
const sizes = {
  row: { w: 38, h: 43, inner: { w: 33, h: 38 }, letterSize: 14, overlap: 9, stripes: true },
  hero: { w: 64, h: 72, inner: { w: 57, h: 64 }, letterSize: 22, overlap: 14, stripes: true },
  info: { w: 70, h: 79, inner: { w: 63, h: 71 }, letterSize: 27, overlap: 16, stripes: false },
  header: { w: 26, h: 29, inner: { w: 21, h: 24 }, letterSize: 10, overlap: 6, stripes: false },
  mini: { w: 20, h: 23, inner: { w: 15, h: 17 }, letterSize: 8, overlap: 5, stripes: false },
};

export type PairSize = keyof typeof sizes;

/** Both, side by side, the partner a little over the user. */
export function PairHexes({ me, partner, size }: { me: PairPerson; partner: PairPerson; size: PairSize }) {
  // `overlap` is split off because it places the partner; the rest are props of `PairHex`.
  const { overlap, ...look } = sizes[size];
  return (
    <View style={styles.pair}>
      <PairHex person={me} me {...look} />
      <View style={{ marginLeft: -overlap }}>
        <PairHex person={partner} {...look} />
      </View>
    </View>
  );
}

/**
 * `letter` covers the whole hexagon to centre the initial, and lets touches through.
 */
const styles = StyleSheet.create({
  letter: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  pair: { flexDirection: 'row' },
});
