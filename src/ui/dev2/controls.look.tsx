/*
 * Lays out buttons, chips and switches in their variants and states, one page for each group, to
 * be looked at. Every page is exported twice: once plain and once through `inRoom`, which puts the
 * same component under the room palette. Inside a page, `Sheet` paints the ground and scrolls, and
 * `Part` sets a heading over a wrapping row. Buttons and chips are fixed samples, whereas most of
 * the switches and tabs share state, so pressing one moves others.
 */
import { type ComponentType, type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { FEELINGS } from '@/design/tokens/dev2People';
import { Kicker } from '@/design/type/headings';
import { Badge } from './Badge';
import { Button } from './Button';
import { Chip } from './Chip';
import { FeelingChip } from './FeelingChip';
import { FeelingTile } from './FeelingTile';
import { IconAction } from './IconAction';
import { BackButton, IconButton } from './IconButton';
import { IconBell, IconChevron, IconHeart, IconSend, IconVideo } from './icons';
import { LiveChip, PersonChip } from './PersonChip';
import { QuickChips } from './QuickChips';
import { SegmentedGlass, SegmentedPlain } from './Segmented';
import { Toggle } from './Toggle';
import { RoomTabs, UnderlineTabs } from './UnderlineTabs';
import { RadioCheck } from './checks';
import { CheckCell } from './CheckCell';

const nothing = () => {};
/**
 * 180 letters without a space: no line can break between words, so a label that didn't shrink or
 * cut itself would push its row wide.
 */
const long = 'Ann'.repeat(60);

export const Buttons = () => <AllButtons />;
export const ButtonsOfARoom = () => inRoom(AllButtons);
export const Chips = () => <AllChips />;
export const ChipsOfARoom = () => inRoom(AllChips);
export const Switches = () => <AllSwitches />;
export const SwitchesOfARoom = () => inRoom(AllSwitches);

/**
 * `What` is rendered as a child of the scope, so the `useDev2` calls inside it get the room's
 * palette; calling it as a function here would read the palette outside. The exports above can
 * name this constant before its line because they only run at render.
 */
const inRoom = (What: ComponentType) => (
  <Dev2Scope variant="room">
    <What />
  </Dev2Scope>
);

function AllButtons() {
  // Icons are handed their colour: `onAccent` where they lie on the accent, `text` elsewhere. An
  // icon added here needs the one that suits its button.
  const p = useDev2();
  // The two lists of badges repeat the keys 7, 42 and 10,000 without a clash, as React compares
  // keys within one array only.
  return (
    <Sheet>
      <Part name="Badges">
        {[0, 7, 42, 99, 10_000].map((count) => (
          <Badge key={count} count={count} />
        ))}
        {[7, 42, 10_000].map((count) => (
          <Badge key={count} count={count} large />
        ))}
        <Badge count={7} muted />
        <Badge count={128} muted large />
      </Part>
      <Part name="Kinds">
        {(['primary', 'flat', 'secondary', 'danger', 'dangerFill', 'text'] as const).map((variant) => (
          <View key={variant} style={styles.pair}>
            <Button label="Invite Ada" variant={variant} onPress={nothing} style={styles.share} />
            <Button label="Disabled" variant={variant} disabled style={styles.share} />
          </View>
        ))}
      </Part>
      <Part name="States">
        {(['idle', 'busy', 'done', 'failed'] as const).map((state) => (
          <View key={state} style={styles.pair}>
            <Button label={`Is ${state}`} state={state} style={styles.share} />
            <Button
              label="Send"
              variant="secondary"
              state={state}
              icon={<IconSend color={p.text} />}
              style={styles.share}
            />
          </View>
        ))}
      </Part>
      <Part name="Others">
        <Button label="Begin" onboarding trailing={<IconChevron color={p.onAccent} />} />
        <Button label="Small" small />
        <Button label="Busy" small busy variant="secondary" />
        <Button label="What happens when a label is much too long for a single line" />
        <Button label={long} small />
      </Part>
      <Part name="Icons">
        <BackButton />
        <BackButton size={40} />
        <IconButton label="Bell">
          <IconBell color={p.text} />
        </IconButton>
        <IconButton label="Bell" badge={3} bordered={false}>
          <IconBell color={p.text} />
        </IconButton>
        <IconButton label="Bell" badge={128} size={40}>
          <IconBell color={p.text} />
        </IconButton>
        <IconButton label="Send" accent size={36}>
          <IconSend color={p.onAccent} />
        </IconButton>
      </Part>
      <Part name="Tiles">
        <IconAction label="Love" primary>
          <IconHeart color={p.onAccent} />
        </IconAction>
        <IconAction label="Video call">
          <IconVideo color={p.text} />
        </IconAction>
        <IconAction label="Video" round>
          <IconVideo color={p.text} />
        </IconAction>
        <IconAction label="Not now" round primary disabled>
          <IconVideo color={p.onAccent} />
        </IconAction>
      </Part>
    </Sheet>
  );
}

/**
 * A picked chip stays picked, since the samples are fixed and `nothing` answers the press. Names
 * go in whole as `letter`; the sunflower tries that with a character of two UTF-16 units, which
 * cutting by index would split in half.
 */
function AllChips() {
  const p = useDev2();
  // The spread copies the shared list, so the extra word doesn't change it elsewhere. Words are
  // also the keys below, so 'hm' must not be among `FEELINGS` already, or two chips would share a
  // key.
  const words = [...FEELINGS, 'hm'];
  return (
    <Sheet>
      <Part name="Chips">
        <Chip label="Everyone" picked onPress={nothing} />
        <Chip label="Family" onPress={nothing} />
        <Chip label="Not now" onPress={nothing} disabled />
        <Chip label="Only told" />
        <Chip label="Small" small picked onPress={nothing} icon={<IconHeart size={13} color={p.accent.text} />} />
        <Chip label="Small" small onPress={nothing} />
        <Chip label={long} onPress={nothing} />
      </Part>
      <Part name="Feelings">
        {words.map((word) => (
          <FeelingChip key={word} word={word} onPress={nothing} />
        ))}
        {words.map((word) => (
          <FeelingChip key={word} word={word} picked large onPress={nothing} />
        ))}
      </Part>
      <Part name="Feelings as tiles">
        {['steady', 'wired', 'tender', 'low'].map((word) => (
          <FeelingTile key={word} word={word} picked={word === 'tender'} onPress={nothing} />
        ))}
      </Part>
      <Part name="People">
        <PersonChip name="Ada" letter="Ada" tone="sage" picked />
        <PersonChip name="Ben" letter="Ben" tone="rose" />
        <PersonChip name="Cleo" letter="Cleo" tone="sand" paused picked />
        <PersonChip name="🌻" letter="🌻" tone="ink" picked />
        <PersonChip name={long} letter={long} picked />
      </Part>
      <Part name="People, live">
        <LiveChip label="Ada · 2.5 km" letter="Ada" tone="sage" />
        <LiveChip label="Ben · paused" letter="Ben" tone="rose" dim />
        <LiveChip label={long} letter={long} />
      </Part>
      <Part name="Replies">
        <View style={styles.whole}>
          <QuickChips chips={['On my way', 'Love you', '5 minutes']} onPick={nothing} />
          <QuickChips chips={['Yes', 'No']} center={false} onPick={nothing} />
          <QuickChips
            chips={['On my way', 'Love you', '5 minutes', 'Can you call me?', 'Good night', 'Not yet']}
            onPick={nothing}
          />
        </View>
        <QuickChips bare chips={['Bare', 'Chips']} onPick={nothing} />
      </Part>
    </Sheet>
  );
}

const people = [
  { key: 'all', label: 'Everyone', count: 12 },
  { key: 'near', label: 'Nearby', count: 3 },
  { key: 'quiet', label: 'Quiet', count: 0 },
];
/**
 * A fourth, wider entry with a count of five digits tries lists that may not fit the width.
 */
const many = [...people, { key: 'long', label: 'With a long name', count: 10_000 }];

function AllSwitches() {
  // One value drives all the toggles and check cells. Every second one shows the opposite, and its
  // toggle turns the reported value round: with `isOn` true it shows false, a press reports true,
  // and `setOn(!true)` makes `isOn` false, so both sides change together.
  const [isOn, setOn] = useState(true);
  // Shared through `tabs` by the underlined tabs and the segments, so picking 'quiet' in one moves
  // the others. Picking 'long', which only `many` holds, leaves the lists of `people` with a value
  // that fits no item.
  const [key, setKey] = useState('near');
  // Separate from `key`, because the room tabs have names of their own. Without the written type
  // this state would be a plain string.
  const [tab, setTab] = useState<'chat' | 'games' | 'watch' | 'memories' | 'plans'>('memories');
  const tabs = { value: key, onChange: setKey };
  return (
    <Sheet>
      <Part name="Switches">
        <Toggle label="Sound" value={isOn} onChange={setOn} />
        <Toggle label="Sound" value={!isOn} onChange={(value) => setOn(!value)} />
        <Toggle label="Sound" small value={isOn} onChange={setOn} />
        <Toggle label="Sound" small value={!isOn} onChange={(value) => setOn(!value)} />
        <CheckCell label="Milk" checked={isOn} onPress={() => setOn(!isOn)} />
        <CheckCell label="Bread" checked={!isOn} onPress={() => setOn(!isOn)} />
        <RadioCheck checked />
        <RadioCheck checked={false} />
      </Part>
      <Part name="Tabs">
        <View style={styles.whole}>
          <UnderlineTabs items={people} {...tabs} />
          <UnderlineTabs items={people} spread {...tabs} />
          <UnderlineTabs items={many} {...tabs} />
          <UnderlineTabs items={people} value="nobody" onChange={nothing} />
          <RoomTabs value={tab} onChange={setTab} />
          <RoomTabs value={tab} onChange={setTab} spread={false} />
        </View>
      </Part>
      <Part name="Segments">
        <View style={styles.whole}>
          <SegmentedGlass items={people} {...tabs} />
          <SegmentedGlass items={many} {...tabs} />
          <SegmentedPlain items={people} {...tabs} />
          <SegmentedPlain items={[]} {...tabs} />
        </View>
      </Part>
    </Sheet>
  );
}

function Sheet({ children }: { children: ReactNode }) {
  // The hook sits inside the markup but still runs on every render, as hooks must. It reads the
  // palette of the scope around the sheet, so the ground changes along with the samples.
  return (
    <ScrollView style={{ backgroundColor: useDev2().page }} contentContainerStyle={styles.sheet}>
      {children}
    </ScrollView>
  );
}

/**
 * A fragment and not a `View`, so that heading and row are separate children of the sheet and its
 * gap of 14 falls between them too.
 */
function Part({ name, children }: { name: string; children: ReactNode }) {
  return (
    <>
      <Kicker>{name}</Kicker>
      <View style={styles.part}>{children}</View>
    </>
  );
}

/**
 * The full width of `pair` and `whole` fills a line of the wrapping `part`, so nothing stands
 * beside them. Within a pair, `flex: 1` splits what the gap leaves: at 350 wide, each button gets
 * 170.
 */
const styles = StyleSheet.create({
  sheet: { padding: 22, gap: 14 },
  part: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  pair: { flexDirection: 'row', gap: 10, width: '100%' },
  share: { flex: 1 },
  whole: { width: '100%', gap: 18 },
});
