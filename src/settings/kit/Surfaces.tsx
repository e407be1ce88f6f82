/*
 * Shows the kit's card surfaces and its button variants, each in a section of its own. There is no
 * state, and whatever can be pressed does nothing, so the pieces can be compared without side
 * effects.
 */
import { StyleSheet, View } from 'react-native';
import {
  AddTile,
  Button,
  Card,
  DashedRow,
  DText,
  EmphasisCard,
  GlassCard,
  HeroCard,
  Hex,
  Stripes,
  space,
  WashCard,
} from '@/ui/dev2';
import { none } from './samples';
import { Section } from './Section';

/**
 * The glass card shows its blur only above a ground it can read, which here is the blur stage
 * around the whole page. In the last line the stripes take the half width directly, while the add
 * tile gets it from a `View` around it.
 */
export function Surfaces() {
  return (
    <Section title="Surfaces">
      <GlassCard>
        <DText s="card.title">Glass</DText>
        <DText s="meta">Real blur of the orbs behind it</DText>
      </GlassCard>
      <Card>
        <DText>Card, opaque 20</DText>
      </Card>
      <WashCard>
        <DText>Wash card</DText>
      </WashCard>
      <EmphasisCard>
        <DText>Emphasis card</DText>
      </EmphasisCard>
      <HeroCard>
        <DText s="display.figure">18:00</DText>
      </HeroCard>
      <DashedRow>
        <Hex size={32} letter="N" />
        <DText s="body.sm">Dashed row</DText>
      </DashedRow>
      <View style={styles.halves}>
        <Stripes label="Photo" style={styles.half} />
        <View style={styles.half}>
          <AddTile label="Add tile" onPress={none} />
        </View>
      </View>
    </Section>
  );
}

/**
 * Labels double as the names by which the page's test finds buttons. A second button called
 * exactly "Delete" or "Done" here would make those lookups ambiguous.
 */
export function Buttons() {
  return (
    <Section title="Buttons">
      <Button label="Primary" onPress={none} />
      <Button label="Primary, onboarding" onboarding onPress={none} />
      <Button label="Primary flat" variant="flat" onPress={none} />
      <Button label="Secondary" variant="secondary" onPress={none} />
      <Button label="Danger" variant="danger" onPress={none} />
      <Button label="Delete, not armed" variant="dangerFill" disabled onPress={none} />
      <Button label="Busy" busy onPress={none} />
      <Button label="Text button" variant="text" onPress={none} />
    </Section>
  );
}

/**
 * Both halves share what the gap leaves: on 340 with a gap of 12, each is 164 wide.
 */
const styles = StyleSheet.create({
  halves: { flexDirection: 'row', gap: space.cardGap },
  half: { flex: 1 },
});
