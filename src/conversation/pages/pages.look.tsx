/*
 * Sets up the page parts as scenes with made-up content: tabs, rows, a form and a header with
 * nothing to save. Buttons do nothing, apart from the tabs, which `Picking` gives a state of their
 * own. Several texts are long on purpose of showing how the parts wrap or cut them.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Body } from './Body';
import { Choice } from '../unused/pages/Choice';
import { ConstellationStrip } from '../unused/pages/ConstellationStrip';
import { Field } from '../unused/pages/Field';
import { Footnote } from './Footnote';
import { ModalHead } from '../unused/pages/ModalHead';
import { PushHead } from './PushHead';
import { Row } from '../unused/pages/Row';
import { SectionHead } from './SectionHead';
import { Segmented } from './Segmented';
import { Value } from '../unused/pages/Value';

const nothing = () => {};
/**
 * The label doubles as the key, so labels within one set must differ.
 */
const tabs = (...labels: string[]) => labels.map((label) => ({ key: label, label }));
const CALLS = tabs('All', 'Missed', 'Outgoing');
/**
 * Its type also serves `Picking`. As the first entry has no count, `count` is optional there and
 * the sets without counts fit too.
 */
const COUNTED = [
  { key: 'All', label: 'All' },
  { key: 'Missed', label: 'Missed', count: 3 },
  { key: 'New', label: 'New', count: 120 },
];
const GAMES = tabs('All games', 'Noughts and crosses', 'Battleships', 'Draughts', 'Word of the day');

/**
 * Shows the same control plain, in tight text, with counts, with many labels, and in a box of 170
 * where little room is left.
 */
export function Tabs() {
  const { c } = useTheme();
  return (
    <View style={{ flex: 1, backgroundColor: c['bg.page'] }}>
      <PushHead title="Calls" />
      <Body>
        <Picking options={CALLS} first="All" />
        <Picking options={CALLS} first="Missed" tight />
        <Picking options={COUNTED} first="Missed" />
        <Picking options={GAMES} first="Draughts" />
        <View style={{ width: 170 }}>
          <Picking options={CALLS} first="Outgoing" />
        </View>
        <Strip />
      </Body>
    </View>
  );
}

// The pattern is anchored at both ends, so it covers this one name and none that merely contains
// it.
Tabs.shortNames = /^Start or join another circle$/; // "+ New" says no more than that it leads to another one

function Picking({ options, first, tight }: { options: typeof COUNTED; first: string; tight?: boolean }) {
  // `first` is only the starting value; after that the pressed tab counts.
  const [value, setValue] = useState(first);
  return <Segmented options={options} value={value} onChange={setValue} tight={tight} />;
}

function Strip() {
  // The name is also the id, which is why `activeId` can say "Friends".
  const items = ['Friends', 'The family at home', 'Choir', 'Climbing on Thursdays'].map((name) => ({ id: name, name }));
  return <ConstellationStrip items={items} activeId="Friends" onSelect={nothing} onAdd={nothing} />;
}

export function Rows() {
  const { c } = useTheme();
  // `as const` keeps each tone a literal; otherwise it would widen to any string.
  const people = [
    { letter: 'A', tone: 'rose' as const },
    { letter: 'N', tone: 'sage' as const },
  ];
  // The rows differ in what they carry: one has no `onPress`, one shows several people, and the
  // counts of 3 and 120 set a short badge beside a large number. The last card has a title and
  // detail too long for one line on a phone.
  return (
    <View style={{ flex: 1, backgroundColor: c['bg.page'] }}>
      <PushHead title="Everything that was ever planned together, and what came of it" />
      <Body>
        <View>
          <Row title="Noor" tone="sage" detail="Missed call" when="18:05" accent onPress={nothing} />
          <Row title="Friends" people={people} detail="Nobody else was there" italicDetail when="Yesterday" />
          <Row title="Ada" detail="Dinner at eight?" when="9:41" unread={3} disappearing chevron onPress={nothing} />
        </View>
        <Row card title="Ada" tone="rose" detail="Dinner at eight?" when="9:41" unread={120} onPress={nothing} />
        <Row
          card
          chevron
          disappearing
          title="The family at home, with everybody who ever lived there and all of their pets"
          detail="Whoever comes last brings the cake, and something to drink for everybody who is there by then"
          when="3 Mar"
          onPress={nothing}
        />
      </Body>
    </View>
  );
}

export function Form() {
  const { c } = useTheme();
  // The choices are fixed, one selected and one not, and pressing them changes nothing. The first
  // section head has an action and the second has none, so both forms can be compared.
  return (
    <View style={{ flex: 1, backgroundColor: c['bg.page'] }}>
      <ModalHead title="New date" action="Save" onAction={nothing} />
      <Body>
        <SectionHead label="When" action="Today" onAction={nothing} />
        <Value big>Saturday, 3 April</Value>
        <Field label="Place" note="Only the two of you see it.">
          <Value>At home</Value>
        </Field>
        <SectionHead label="Who comes" />
        <Choice title="Noor" detail="Free that evening" selected onPress={nothing} />
        <Choice title="Ada" selected={false} onPress={nothing} />
        <Footnote>Whoever is picked hears of it at once, and again an hour before it begins.</Footnote>
      </Body>
    </View>
  );
}

/**
 * Stands without a page around it, as only the header with its disabled action matters here.
 */
export const NothingToSave = () => (
  <ModalHead title="New date" action="Save" actionEnabled={false} onAction={nothing} />
);
