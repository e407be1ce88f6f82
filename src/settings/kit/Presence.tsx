/*
 * Shows the pieces that say who is around: hexagons in their sizes and states, then the parts of
 * the home screen from header to presence cards. Nothing here holds state; people come from the
 * samples and every figure is fixed. The same kind of piece is repeated with different props, so
 * that its variants can be compared side by side.
 */
import { StyleSheet } from 'react-native';
import { StreetField } from '@/presence/distance/StreetField';
import { SideStrip } from '@/ui/parts/SideStrip';
import {
  BatteryGlyph,
  Hex,
  HexStack,
  HomeHeaderGround,
  MomentTile,
  PresenceCard,
  RingedHex,
  RingField,
  SectionHead,
  space,
  StatStrip,
} from '@/ui/dev2';
import { AROUND, none, PEOPLE, STREET_PEOPLE } from './samples';
import { Row, Section } from './Section';

/**
 * Covers letters, stripes, a dot, rings and a faded hexagon. They stand in a `Row`, which wraps on
 * narrow screens and centres the different sizes on one line.
 */
export function Hexagons() {
  return (
    <Section title="Hexagons">
      <Row>
        <Hex size={20} tone="sage" letter="A" />
        <Hex size={32} tone="rose" letter="B" dot />
        <RingedHex size={40} tone="gold" letter="C" />
        <Hex size={46} stripes />
        <RingedHex size={52} tone="you" letter="Y" />
        <RingedHex size={64} stripes />
        <Hex size={40} letter="D" opacity={0.6} />
        <HexStack people={PEOPLE} size={32} accessibilityLabel="Three people" />
      </Row>
    </Section>
  );
}

/**
 * The samples carry no picture, so `uri: null` is added to each person for the ring field, and the
 * letters stand in. The presence cards go through three cases: live with both actions, low battery
 * without actions, and paused with a line of its own. The battery's level, its `low` flag and its
 * label are passed separately, so they have to be kept in step by hand: 0.12, `true` and "12%
 * battery".
 */
export function Home() {
  return (
    <Section title="Home">
      <HomeHeaderGround style={styles.wide}>
        <RingField me={{ letter: 'Y', uri: null }} people={AROUND.map((person) => ({ ...person, uri: null }))} />
        <StatStrip
          cells={[
            { value: '2', label: 'sharing now', accent: true },
            { value: '1', label: 'paused' },
            { value: '0:00', label: 'last update' },
          ]}
        />
      </HomeHeaderGround>
      <StreetField seed="kit" height={300} me={{ letter: 'Y', uri: null }} myPlace="Area" people={STREET_PEOPLE} />
      <SectionHead title="Moments" action="See all" onAction={none} />
      <SideStrip margin={space.gutter} contentContainerStyle={styles.strip}>
        <MomentTile name="Name" letter="N" tone="rose" ago="5m" unseen onPress={none} />
        <MomentTile name="Name" letter="N" tone="sage" ago="1h" text="A moment in words" onPress={none} />
        <MomentTile share onPress={none} />
        <MomentTile share small onPress={none} />
        <MomentTile small name="Name" letter="N" tone="gold" unseen onPress={none} />
      </SideStrip>
      <PresenceCard
        name="Name"
        letter="N"
        tone="sage"
        feeling="steady"
        line="Area"
        km="3"
        live
        onMessage={none}
        onCheckIn={none}
      />
      <PresenceCard
        name="Name"
        letter="N"
        tone="rose"
        line="Area"
        km="8"
        battery={{ level: 0.12, low: true, label: '12% battery' }}
      />
      <PresenceCard name="Name" letter="N" tone="neutral" paused pausedLine="Paused · back at 18:00" />
      <Row>
        <BatteryGlyph level={0.8} low={false} />
        <BatteryGlyph level={0.12} low />
      </Row>
    </Section>
  );
}

/**
 * The negative margin takes back the section's side padding, so the header's ground reaches both
 * edges of the page: with a gutter of 20, +20 and -20 leave 0. In the strip, `flex-end` lines up
 * small and large tiles along their lower edge.
 */
const styles = StyleSheet.create({
  wide: { marginHorizontal: -space.gutter },
  strip: { gap: space.g10, alignItems: 'flex-end' },
});
