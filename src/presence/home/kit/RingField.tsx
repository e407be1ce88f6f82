/*
 * Measures its own width, has placeRing turn the people into boxes for that width, then draws the
 * rings, the user and the people. The boxes serve twice: people are laid out by them, and Rings
 * leaves out a label that one of them would cover. Rings and user are centred on half of
 * FIELD_HEIGHT, not half of the view, so they stay put when fieldHeight gives another height.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { Drift, driftFor, Press, PulseRings } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { FIELD_HEIGHT, fieldHeight, placeRing, RING_LABELS, RING_RADII } from './ringPlaces';

type RingPerson = {
  id: string;
  /** Their name. */
  letter: string;
  tone: ToneKey;
  uri: string | null;
  km: number | null;
  /**
   * Does three jobs: it is drawn under the person, read out as the name of their button, and
   * handed to placeRing with their box.
   */
  label: string;
  paused: boolean;
};

type Props = {
  me: { letter: string; uri: string | null };
  people: readonly RingPerson[];
  onPerson?: (id: string) => void;
};

/** The user's people around them, on rings by how far away they are. */
export function RingField({ me, people, onPerson }: Props) {
  // Stays 0 until the first layout. Until then neither rings nor people are drawn, because their
  // places are reckoned from it.
  const [width, setWidth] = useState(0);
  // The distance of a paused person is held back here: somebody with `km: 2` goes to placeRing as
  // `km: null` and `small: true`, so where they stand can't tell how far away they are.
  const boxes = people.map(({ id, km, label, paused }) => ({ id, km: paused ? null : km, label, small: paused }));
  const places = width > 0 ? placeRing(boxes, width) : [];
  const personBy = new Map(people.map((person) => [person.id, person]));
  return (
    <View
      role="group"
      aria-label="Who is near"
      onLayout={onLaidOut((layout) => setWidth(layout.width))}
      style={{ height: fieldHeight(places) }}
    >
      {width > 0 && (
        <>
          <Rings centre={width / 2} places={places} />
          <View style={[styles.me, { left: width / 2 - 30 }]}>
            <PulseRings />
            <RingedHex size={52} tone="you" letterSize={18} letterWeight="500" accessibilityLabel="You" {...me} />
          </View>
          {places.map(({ id, x, y, w, h }, i) => {
            // A place carries only the id and the box, so the person is looked up again. Its x and
            // y are the middle of the box, which is why half the size comes off below: x 100 with
            // w 40 gives left 80.
            const person = personBy.get(id);
            if (!person) return null;
            return (
              <Press
                key={id}
                accessibilityRole="button"
                accessibilityLabel={person.label}
                onPress={() => onPerson?.(id)}
                style={[
                  styles.person,
                  { left: x - w / 2, top: y - h / 2, width: w, height: h },
                  person.paused && styles.paused,
                ]}
              >
                {person.paused ? <Paused {...person} /> : <Near {...person} drift={driftFor(i)} />}
              </Press>
            );
          })}
        </>
      )}
    </View>
  );
}

/** Half the room that a ring's label takes, with a little space around it. */
const RING_LABEL = { w: 18, h: 8 };

/**
 * The middle of a label is taken to lie 8 to the right of its ring, at half of FIELD_HEIGHT. A box
 * 60 wide and 50 high covers it when their middles are less than 30 + 18 = 48 apart across and
 * also less than 25 + 8 = 33 apart down; one of the two is not enough.
 */
function Rings({ centre, places }: { centre: number; places: ReturnType<typeof placeRing> }) {
  const { accentA, over, fainter } = useDev2();
  /** Somebody stands on the label, of which only a part would show. */
  const isCovered = (r: number) =>
    places.some(
      ({ x, y, w, h }) =>
        Math.abs(x - (centre + r + 8)) < w / 2 + RING_LABEL.w && Math.abs(y - FIELD_HEIGHT / 2) < h / 2 + RING_LABEL.h,
    );
  // Read by the same index as RING_RADII and RING_LABELS, so a further ring needs an entry in all
  // three.
  const colours = [accentA(0.3), accentA(0.18), over(0.1)];
  return RING_RADII.map((r, i) => (
    <View key={r} aria-hidden style={styles.untouched}>
      <View
        style={[
          styles.ring,
          i === RING_RADII.length - 1 && styles.dashed,
          {
            left: centre - r,
            top: FIELD_HEIGHT / 2 - r,
            width: 2 * r,
            height: 2 * r,
            borderRadius: r,
            borderColor: colours[i],
          },
        ]}
      />
      {!isCovered(r) && (
        <DText s="ring" color={fainter} style={[styles.ringLabel, { left: centre + r - 4 }]}>
          {RING_LABELS[i]}
        </DText>
      )}
    </View>
  ));
}

function Paused({ letter, uri, label }: RingPerson) {
  const { muted } = useDev2();
  return (
    <Labelled
      label={
        <DText s="time" color={muted} numberOfLines={1}>
          {label}
        </DText>
      }
    >
      <Hex size={32} letter={letter} uri={uri} letterSize={13} />
    </Labelled>
  );
}

/**
 * The pill has the page's colour at 0.8, which keeps the label readable where a ring runs behind
 * it. Drift wraps hex and label together, so they move as one.
 */
function Near({ letter, tone, uri, label, drift }: RingPerson & { drift: number }) {
  const { page } = useDev2();
  return (
    <Drift duration={drift}>
      <Labelled
        label={
          <View style={[styles.pill, { backgroundColor: alpha(page, 0.8) }]}>
            <DText s="micro" numberOfLines={1}>
              {label}
            </DText>
          </View>
        }
      >
        <RingedHex size={40} tone={tone} letter={letter} uri={uri} letterSize={15} />
      </Labelled>
    </Drift>
  );
}

const Labelled = ({ children, label }: { children: ReactNode; label: ReactNode }) => (
  <View style={styles.labelled}>
    {children}
    {label}
  </View>
);

/**
 * The box of `me` is 60 by 60 and is centred by taking off 30, here for the top and in RingField
 * for the left. A new size has to change all of these.
 */
const styles = StyleSheet.create({
  untouched: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  ring: { position: 'absolute', borderWidth: 1 },
  dashed: { borderStyle: 'dashed' },
  ringLabel: { position: 'absolute', top: FIELD_HEIGHT / 2 - 6 },
  me: {
    position: 'absolute',
    top: FIELD_HEIGHT / 2 - 30,
    width: 60,
    height: 60,
    alignItems: 'center',
    justifyContent: 'center',
  },
  person: { position: 'absolute', alignItems: 'center', justifyContent: 'center' },
  paused: { opacity: 0.6 },
  labelled: { alignItems: 'center', gap: space.g4 },
  pill: { paddingHorizontal: space.g6, paddingVertical: space.g2, borderRadius: radius.pill },
});
