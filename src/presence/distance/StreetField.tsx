/*
 * Draws people around the user on made-up streets, with those who have no position in a strip of
 * chips below. `StreetField` measures its width, splits the people by `placed` and keeps the id of
 * the opened person; `Field` does the geometry from there. It turns people into boxes, boxes into
 * spots and spots into ways for the lights, so those steps have to run in that order. One looping
 * clock drives the lights, the pulse and the flash, which keeps them in step.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { AlongPath, Drift, driftFor, FlashAt, PulseAt, useLoopClock, windowArriving } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { SideStrip } from '@/ui/parts/SideStrip';
import { FieldPerson, fieldBoxOf } from './FieldPerson';
import { OffFieldChip } from './OffFieldChip';
import { PersonPeek } from './PersonPeek';
import type { StreetPerson } from './streetPerson';
import { Streets } from './Streets';
import { placeStreet } from './streetPlaces';
import { streakFrom, type StreetGrid, streetGrid } from './streetPlan';

type Props = {
  /** Decides the streets. */
  seed: string;
  /** The letter is the user's name, of which the first one shows. */
  me: { letter: string; uri: string | null };
  /**
   * Null while the user shares no place; the corner then says so.
   */
  myPlace: string | null;
  people: readonly StreetPerson[];
  height?: number;
};

/** In ms, and the share of it at which every light on its way reaches the user. */
const CYCLE = 9600;
/**
 * 0.62 × 9600 puts the arrival 5952 ms into the cycle. The lights, the pulse and the flash all
 * take this same share; a different one for any of them would break their meeting.
 */
const ARRIVAL = 0.62;
/** Lengths on the field; the speed is for a cycle. */
const SPEED = 403.2;
const TAIL = 34;
const CENTRE = 60;
/**
 * The corner for `MyPlace`. Its height is multiplied by the font scale before use: 52 becomes 78
 * at 1.5.
 */
const LABEL = { left: 0, top: 0, w: 170, h: 52 };

/** Who is near the user, and in which direction, on streets that are of no real place. */
export function StreetField({ height = 380, people, ...field }: Props) {
  const { hair, raised } = useDev2();
  // Zero until the first layout. `Field` waits for a real width, as streets and spots are computed
  // from it.
  const [width, setWidth] = useState(0);
  const [peekId, setPeekId] = useState<string | null>(null);
  // Looked up anew in each render, so an open peek follows fresh data and closes by itself when
  // the person is no longer in `people`.
  const peek = people.find(({ id }) => id === peekId);
  const off = people.filter(({ placed }) => !placed);
  return (
    <View style={[styles.card, { backgroundColor: raised, borderColor: hair.base }]}>
      <View
        role="group"
        aria-label="Who is near"
        onLayout={onLaidOut((layout) => setWidth(layout.width))}
        style={{ height }}
      >
        {width > 0 && (
          <Field
            {...field}
            people={people.filter(({ placed }) => placed)}
            width={width}
            height={height}
            onPerson={setPeekId}
          />
        )}
      </View>
      {off.length > 0 && (
        <SideStrip style={[styles.off, { borderColor: hair.base }]} contentContainerStyle={styles.chips}>
          {off.map((person) => (
            <OffFieldChip key={person.id} person={person} onPress={() => setPeekId(person.id)} />
          ))}
        </SideStrip>
      )}
      {peek && <PersonPeek key={peek.id} person={peek} onClose={() => setPeekId(null)} />}
    </View>
  );
}

/**
 * Here `people` are the placed ones, and `height` is no longer optional.
 */
type FieldProps = Required<Props> & { width: number; onPerson: (id: string) => void };

/** Once its size is known. */
function Field({ seed, me, myPlace, people, width, height, onPerson }: FieldProps) {
  const { fontScale } = useWindowDimensions();
  const plan = streetGrid(seed, width, height);
  // In a field of 360 by 380 the box starts at 150, 160, which is the middle minus half of 60.
  const centre = { left: (width - CENTRE) / 2, top: (height - CENTRE) / 2, w: CENTRE, h: CENTRE };
  const boxes = people.map((person) => fieldBoxOf(person, fontScale));
  const spots = placeStreet(boxes, width, height, [{ ...LABEL, h: LABEL.h * fontScale }, centre]);
  // Spots carry an id and a position but not the person, hence the lookup when drawing.
  const personBy = new Map(people.map((person) => [person.id, person]));
  const clock = useLoopClock(CYCLE);
  const { accentA } = useDev2();
  return (
    <>
      <Streets plan={plan} width={width} height={height}>
        {streaksOf(plan, spots, width, height).map(({ d, length }) => (
          <AlongPath
            key={d}
            clock={clock}
            d={d}
            length={length}
            tail={TAIL}
            {...windowArriving(length, TAIL, ARRIVAL, SPEED)}
          />
        ))}
      </Streets>
      <MyPlace place={myPlace} />
      <View style={[styles.centre, { left: centre.left, top: centre.top }]}>
        <PulseAt clock={clock} at={ARRIVAL} cycle={CYCLE} size={CENTRE} fill={accentA(0.1)} />
        <FlashAt clock={clock} at={ARRIVAL} scale={1.12}>
          <RingedHex size={40} height={45} tone="you" letterSize={15} accessibilityLabel="You" {...me} />
        </FlashAt>
      </View>
      {spots.map(({ id, left, top, w }, i) => {
        const person = personBy.get(id);
        return (
          person && (
            <Drift key={id} duration={driftFor(i)} style={[styles.person, { left, top, width: w }]}>
              <FieldPerson person={person} onPress={() => onPerson(id)} />
            </Drift>
          )
        );
      })}
    </>
  );
}

/** From each person along the streets to the user; without people the plan's own. */
function streaksOf(plan: StreetGrid, spots: ReturnType<typeof placeStreet>, width: number, height: number) {
  // `streakFrom` may give null for a spot; those are dropped, and if none remains the plan's own
  // streaks run, just as with nobody there.
  const ways = spots.map(({ x, y }) => streakFrom(plan, { x, y }, width, height)).filter((way) => way !== null);
  return ways.length > 0 ? ways : plan.streaks;
}

function MyPlace({ place }: { place: string | null }) {
  const { text, muted } = useDev2();
  return (
    <View style={styles.myPlace}>
      <Kicker>You</Kicker>
      <DText s="meta" color={place ? text : muted} numberOfLines={1}>
        {place ?? 'Not sharing your place'}
      </DText>
    </View>
  );
}

/**
 * The label and the user's own hexagon don't answer to touch, so a press there goes to whatever
 * lies behind them.
 */
const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  off: { borderTopWidth: 1 },
  chips: { gap: space.g8, padding: space.g12 },
  myPlace: { position: 'absolute', left: 14, top: 12, maxWidth: 160, gap: space.g2, pointerEvents: 'none' },
  centre: {
    position: 'absolute',
    width: CENTRE,
    height: CENTRE,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  person: { position: 'absolute' },
});
