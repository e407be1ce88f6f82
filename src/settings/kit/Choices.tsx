/*
 * Shows the kit's chips, toggles, checks and segments in their various states. Most samples are
 * fixed; where a choice can be made, it is held in local state, except for the toggle's value,
 * which belongs to the parent. Several parts share one value on purpose of contrast or comparison,
 * so a tap on one of them moves its neighbour too.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Badge,
  CheckCell,
  Chip,
  FEELINGS,
  FeelingChip,
  FeelingTile,
  LiveChip,
  PersonChip,
  QuickChips,
  RadioCheck,
  SegmentedGlass,
  SegmentedPlain,
  space,
  Toggle,
  UnderlineTabs,
} from '@/ui/dev2';
import { none } from './samples';
import { Row, Section } from './Section';

export function Chips() {
  // Only the tiles follow this. They compare their word with it, so picking one releases the one
  // before, while the feeling chips above them have no handler.
  const [feeling, setFeeling] = useState('steady');
  return (
    <Section title="Chips">
      <Row>
        <Chip label="Chip" onPress={none} />
        <Chip label="Picked" picked onPress={none} />
        <Chip label="Small" small onPress={none} />
        <Badge count={2} />
        <Badge count={12} large />
        <Badge count={1} muted />
      </Row>
      <Row>
        {FEELINGS.map((word) => (
          <FeelingChip key={word} word={word} />
        ))}
      </Row>
      <View style={styles.tiles}>
        {FEELINGS.slice(0, 4).map((word) => (
          <FeelingTile key={word} word={word} picked={word === feeling} onPress={() => setFeeling(word)} />
        ))}
      </View>
      <Row>
        <PersonChip name="Picked" letter="A" tone="sage" picked onPress={none} />
        <PersonChip name="Name" letter="B" tone="rose" onPress={none} />
        <PersonChip name="Name" letter="C" paused onPress={none} />
      </Row>
      <Row>
        <LiveChip label="Name · 8 km" letter="N" tone="sage" />
        <LiveChip label="Name · paused" letter="N" dim />
      </Row>
      <QuickChips chips={['Quick one', 'Quick two', 'Quick three']} onPick={none} center={false} />
    </Section>
  );
}

/**
 * The parent holds the value, so a toggle moves only once the parent passes the new one back.
 */
type SwitchProps = { value: boolean; onChange: (value: boolean) => void };

/**
 * The second toggle shows the opposite of the first. With `value` true it is off; switching it on
 * reports true, which is turned into `onChange(false)`, so the first goes off as the second comes
 * on.
 */
export function Checks({ value, onChange }: SwitchProps) {
  // One flag for both cells, the second reading it reversed, so a press on either swaps them.
  const [isChecked, check] = useState(true);
  return (
    <Section title="Toggles and checks">
      <Row>
        <Toggle label="Toggle" value={value} onChange={onChange} />
        <Toggle label="Toggle off" value={!value} onChange={(isOff) => onChange(!isOff)} />
        <CheckCell label="Check" checked={isChecked} onPress={() => check(!isChecked)} />
        <CheckCell label="Check off" checked={!isChecked} onPress={() => check(!isChecked)} />
        <RadioCheck checked />
        <RadioCheck checked={false} />
      </Row>
    </Section>
  );
}

/**
 * `as const` keeps the keys as literals, from which the state below gets its type 'a' | 'b' | 'c'.
 * The last item has no count, to show a segment without one.
 */
const parts = [
  { key: 'a', label: 'One', count: 2 },
  { key: 'b', label: 'Two', count: 1 },
  { key: 'c', label: 'Three' },
] as const;

const looks = [
  { key: 'light', label: 'Light' },
  { key: 'dark', label: 'Dark' },
  { key: 'phone', label: 'Match phone' },
] as const;

export function Segments() {
  // The glass segments and the underlined tabs share this value and move together, while the plain
  // segments have one of their own.
  const [part, setPart] = useState<(typeof parts)[number]['key']>('a');
  const [look, setLook] = useState<(typeof looks)[number]['key']>('dark');
  return (
    <Section title="Segments and tabs">
      <SegmentedGlass items={parts} value={part} onChange={setPart} />
      <SegmentedPlain items={looks} value={look} onChange={setLook} />
      <UnderlineTabs items={parts} value={part} onChange={setPart} />
    </Section>
  );
}

const styles = StyleSheet.create({ tiles: { flexDirection: 'row', gap: space.g8 } });
