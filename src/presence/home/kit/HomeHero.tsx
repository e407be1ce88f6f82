/*
 * Draws the user in the middle of a box, with people placed around them and dotted links in
 * between. The box is measured first, since all positions depend on its width; until then only its
 * height is held. `heroPlaces` and `heroHeight` decide where people stand and how high the box is,
 * and everything else is drawn relative to the centre. Background, links, people and user are
 * stacked in that order. `still` dims the people and stops all movement, and presses are passed to
 * the caller by id.
 */
import { useFocusEffect } from 'expo-router';
import { memo, useCallback, useId, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, Line, Pattern, Rect } from 'react-native-svg';
import type { ToneKey } from '@/backend/models/tone';
import { Press, Pulse, RunLight } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { toneRing } from '@/design/tokens/dev2People';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { HERO_MAX, heroHeight, heroPlaces } from './heroPlaces';
import { PersonHex } from './PersonHex';

/**
 * `label` has to begin with `name`, because the distance is found by cutting the name off its
 * front.
 */
type HeroPerson = {
  id: string;
  userId: string | null;
  name: string;
  tone: ToneKey;
  /** The name, and how far away they are. */
  label: string;
};

type Props = {
  people: readonly HeroPerson[];
  /** They are still being read, so no place is offered as free. */
  reading?: boolean;
  /** The user's name and photo. */
  me: { letter: string; uri: string | null };
  /** Nothing moves, because what is shown may be out of date. */
  still?: boolean;
  /**
   * Allows the lights that run along the links. `still` overrules it.
   */
  lights?: boolean;
  /**
   * Without a handler the user's own shape is disabled.
   */
  onMe?: () => void;
  /**
   * Should keep its identity between renders, or the memoised people are all drawn again.
   */
  onPerson: (id: string) => void;
};

/** Around how many others most stand. While they are read, and until the next visit, the hero is at least as high as for them. */
const USUAL = 2;

/** The user, with the first few of their people around them. */
export function HomeHero({ people, reading = false, me, still = false, lights = true, onMe, onPerson }: Props) {
  const palette = useDev2();
  // Zero means not measured yet, and nothing inside the box is drawn until that changes.
  const [width, setWidth] = useState(0);
  const shown = people.slice(0, HERO_MAX);
  // Remembers that a read took place during this visit, even after `reading` has turned false.
  const [wasReading, setWasReading] = useState(false);
  // Set during render, so React starts over with the new value before anything is shown at the
  // wrong height. The check on `wasReading` keeps this from looping.
  if (reading && !wasReading) setWasReading(true);
  // The returned function runs when the screen loses focus, so the hero can shrink unseen. The
  // callback must be stable: a new one in each render would rerun the effect and clear the flag at
  // once.
  useFocusEffect(useCallback(() => () => setWasReading(false), []));
  // If a read finds one person, the height stays that for two until the user leaves, and is that
  // for one on the next visit. Without a read the actual number counts from the start.
  const height = heroHeight(wasReading ? Math.max(USUAL, shown.length) : shown.length);
  const centre = { x: width / 2, y: height / 2 };
  const isLit = lights && !still;
  const places = heroPlaces(shown.length, width);
  // Joins each person with the place of the same index. Someone without a place is dropped, so
  // links and shapes always come from the same list.
  const placed = shown.flatMap((person, i) => {
    const place = places[i];
    return place ? [{ ...person, ...place }] : [];
  });
  // The links come before the people so that their ends lie underneath. The user is drawn outside
  // the dimmed layer and keeps full strength when `still` is set.
  return (
    <View
      onLayout={onLaidOut((layout) => setWidth(layout.width))}
      style={[styles.box, { height, borderColor: palette.hair.card }]}
    >
      {width > 0 && (
        <>
          <Ground />
          {placed.length === 0 && !reading && <EmptyRing centre={centre} />}
          <View style={[styles.layer, still && styles.dim]}>
            {placed.map(({ id, x, y, tone }) => (
              <Link
                key={id}
                x={centre.x}
                y={centre.y}
                right={x - centre.x}
                down={y - centre.y}
                tone={tone}
                isLit={isLit}
              />
            ))}
            {placed.map((person) => (
              <HeroNode key={person.id} {...person} width={width} onPerson={onPerson} />
            ))}
          </View>
          <Me {...me} centre={centre} still={still} onPress={onMe} />
        </>
      )}
    </View>
  );
}

type Place = { x: number; y: number };

/** A grid of dots on a glow behind the user. */
function Ground() {
  // Purely decorative, so it is hidden from screen readers and lets presses through.
  const { theme, hero, accentA } = useDev2();
  // The pattern is found by this id through `url(#…)`. On the web such ids count for the whole
  // page, so a fixed one could clash with a second hero.
  const id = useId();
  const [inner, outer] = hero;
  const middle = theme === 'light' ? '78%' : '72%';
  // The outer colour is also the plain background, so the glow runs into it without an edge.
  const glow = `radial-gradient(70% 70% at 50% 50%, ${inner} 0%, ${outer} ${middle}, ${outer} 100%)`;
  return (
    <View aria-hidden style={[styles.layer, styles.untouched, { backgroundColor: outer }, backgroundImage(glow)]}>
      <Svg width="100%" height="100%">
        <Defs>
          <Pattern id={id} width={16} height={16} patternUnits="userSpaceOnUse">
            <Circle cx={8} cy={8} r={1} fill={accentA(theme === 'light' ? 0.14 : 0.16)} />
          </Pattern>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
    </View>
  );
}

/** Where people will be. */
const VACANT = [
  { x: 68, y: 40 },
  { x: -76, y: 122 },
  { x: 80, y: 128 },
];

/**
 * Drawn only when nobody is placed and nothing is being read. In `VACANT`, `x` counts from the
 * centre but `y` from the top of the box; 13 and 15 are half the size of a shape. The first one,
 * at 68 and 40, thus starts 55 right of the centre and 25 down. Its `x` is also the key, so the
 * values must differ.
 */
function EmptyRing({ centre }: { centre: Place }) {
  const { accent, fill, muted } = useDev2();
  return (
    <View aria-hidden style={[styles.layer, styles.untouched]}>
      <View style={[styles.ring, { left: centre.x - 70, top: centre.y - 70, borderColor: accent.rule }]} />
      {VACANT.map(({ x, y }) => (
        <Hex
          key={x}
          size={26}
          height={30}
          letter="+"
          bg={fill}
          fg={muted}
          style={[styles.vacant, { left: centre.x + x - 13, top: y - 15 }]}
        />
      ))}
    </View>
  );
}

/** How far a link stays away from the middles of the user and of the person. */
const CLEAR = { me: 26, person: 22 };

/** From the user's place, which is at `x` and `y`, as far to the right and down as the person is. */
type LinkProps = Place & { right: number; down: number; tone: ToneKey; isLit: boolean };

// Both are drawn anew only for the person who has changed.
const Link = memo(function Link({ x, y, right, down, tone, isLit }: LinkProps) {
  const palette = useDev2();
  // In the light theme all links share the accent colour; otherwise each takes the ring colour of
  // its person.
  const colour = palette.theme === 'light' ? palette.accent.base : toneRing(tone, palette);
  // For someone 60 to the right and 80 down the distance is 100, so 52 remain for the dots. People
  // too close to the user get a length of 0, never a negative one.
  const length = Math.max(0, Math.hypot(right, down) - CLEAR.me - CLEAR.person);
  // The strip is laid out flat to the right and then turned around its left end, which is the
  // user's centre.
  const turn = { transformOrigin: 'left center', transform: [{ rotate: `${Math.atan2(down, right)}rad` }] };
  // Raised by 3, half its height, so that it turns about the exact centre. In the example above
  // the strip is 78 wide with the dots pushed to its far end: they begin 26 from the user and stop
  // 22 short of the person. Dashes of length 0 with round caps come out as dots, one every 7.
  return (
    <View aria-hidden style={[styles.strip, { left: x, top: y - 3, width: CLEAR.me + length }, turn]}>
      <View style={{ width: length, height: 6 }}>
        <Svg width={length} height={6} style={[styles.dots]}>
          <Line
            x2={length}
            y1={3}
            y2={3}
            stroke={colour}
            strokeWidth={2.4}
            strokeDasharray="0 7"
            strokeLinecap="round"
          />
        </Svg>
        {isLit && <RunLight length={length} colour={colour} />}
      </View>
    </View>
  );
});

type NodeProps = HeroPerson & Place & { width: number; onPerson: (id: string) => void };

/**
 * `memo` compares props one by one, so place and width come in as plain numbers; a new object for
 * the place would count as a change in each render.
 */
const HeroNode = memo(function HeroNode({ id, x, y, width, label, onPerson, ...person }: NodeProps) {
  const { muted } = useDev2();
  // "Ana 2 km" with the name "Ana" leaves "2 km". A label that is just the name leaves nothing,
  // and the second text is skipped.
  const far = label.slice(person.name.length).trim();
  // At most 100 wide, and less near a side. At `x` 40 in a width of 320 the smallest term is 34,
  // so the label is 68 wide and starts 6 from the edge.
  const room = 2 * Math.min(50, x - 6, width - x - 6); // centred below them, and clear of the edges
  // The words below are hidden from screen readers, since the button already speaks the full
  // label. When room is short the name is cut, while the distance keeps its width.
  return (
    <>
      <Press
        accessibilityRole="button"
        accessibilityLabel={label}
        hitSlop={8}
        onPress={() => onPerson(id)}
        style={[styles.node, { left: x - 19, top: y - 21 }]}
      >
        <PersonHex size={38} {...person} />
      </Press>
      <View aria-hidden style={[styles.label, { left: x - room / 2, top: y + 24, width: room }]}>
        <DText s="small" color={muted} numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.name}>
          {person.name}
        </DText>
        {far !== '' && (
          <DText s="small" color={muted} tabular numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.far}>
            {far}
          </DText>
        )}
      </View>
    </>
  );
});

type MeProps = { letter: string; uri: string | null; centre: Place; still: boolean; onPress?: () => void };

/**
 * The box is 56 wide and high, so 28 is taken off to centre it. With `still` the pulse goes away
 * and the ring turns muted, but the shape can still be pressed.
 */
function Me({ letter, uri, centre, still, onPress }: MeProps) {
  const { accent, muted } = useDev2();
  return (
    <View style={[styles.me, { left: centre.x - 28, top: centre.y - 28 }]}>
      {!still && <Pulse size={56} colour={accent.base} />}
      <Press
        accessibilityRole="button"
        accessibilityLabel="You. Set your feeling."
        hitSlop={10}
        onPress={onPress}
        disabled={!onPress}
      >
        <RingedHex
          size={46}
          tone="you"
          letter={letter}
          uri={uri}
          letterSize={16}
          ring={still ? muted : accent.base}
          ringWidth={3}
        />
      </Press>
    </View>
  );
}

/**
 * `box-none` lets a layer pass on presses that miss its children, so the layer of people does not
 * block what lies under it. `untouched` comes later in the style lists and turns presses off for
 * the children too.
 */
const styles = StyleSheet.create({
  box: { borderWidth: 1, borderRadius: 24, overflow: 'hidden' },
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  untouched: { pointerEvents: 'none' },
  dim: { opacity: 0.45 },
  ring: { position: 'absolute', width: 140, height: 140, borderWidth: 1, borderStyle: 'dashed', borderRadius: 70 },
  vacant: { position: 'absolute' },
  strip: { position: 'absolute', height: 6, alignItems: 'flex-end', pointerEvents: 'none' },
  dots: { opacity: 0.45 },
  node: { position: 'absolute' },
  label: { position: 'absolute', flexDirection: 'row', justifyContent: 'center', gap: 3, pointerEvents: 'none' },
  name: { flexShrink: 1 },
  far: { flexShrink: 0 },
  me: { position: 'absolute', width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
});
