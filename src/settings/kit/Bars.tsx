/*
 * Shows the kit's sheet and its three tab bars with sample content. The sheet's presence is up to
 * the parent: one section asks for it through `onOpen`, and the sheet, once mounted, keeps its own
 * open flag and hands the parent's `onClose` on.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ShellTab } from '@/ui/dev2/tabBar/shellTab';
import { OverScreen } from '@/ui/parts/OverScreen';
import {
  Button,
  IconCircles,
  IconPlus,
  LabelTabBar,
  ListGroup,
  ListRow,
  PillTabBar,
  Sheet,
  space,
  TabBar,
  useDev2,
} from '@/ui/dev2';
import { Section } from './Section';

export function SheetSection({ onOpen }: { onOpen: () => void }) {
  return (
    <Section title="Sheet">
      <Button label="Open the sheet" variant="secondary" onPress={onOpen} />
    </Section>
  );
}

/**
 * The bars share one `tab` and one setter, but the pill bar stays on "sky" whatever is chosen.
 * When `tab` is "sky", the label bar shows "signals" in its place.
 */
export function TabBars({ onCentre }: { onCentre: () => void }) {
  const [tab, onSelect] = useState<ShellTab>('signals');
  const bar = { onSelect, onCentre, badges: { signals: 3 } };
  return (
    <Section title="Tab bar">
      <View style={styles.foot}>
        <PillTabBar {...bar} active="sky" />
      </View>
      <View style={styles.foot}>
        <LabelTabBar {...bar} active={tab === 'sky' ? 'signals' : tab} />
      </View>
      <View style={styles.foot}>
        <TabBar {...bar} active={tab} />
      </View>
    </Section>
  );
}

export function KitSheet({ onClose }: { onClose: () => void }) {
  const { text } = useDev2();
  // True from the start, since mounting this is what opens the sheet.
  const [isOpen, setOpen] = useState(true);
  // Lowers only the flag. The parent is told through the `onClose` given to `Sheet`, so this
  // component stays mounted while `open` turns false.
  const close = () => setOpen(false);
  return (
    <OverScreen label="What's happening?" onClose={close}>
      <Sheet kicker="Send" title="What's" tail="happening?" accent open={isOpen} onClose={onClose}>
        <ListGroup>
          <ListRow title="Join a circle" icon={<IconCircles color={text} />} onPress={close} />
          <ListRow title="Start a circle" icon={<IconPlus color={text} />} onPress={close} />
        </ListGroup>
        <Button label="Done" onPress={close} />
      </Sheet>
    </OverScreen>
  );
}

/**
 * The negative margin widens each bar by one gutter on either side.
 */
const styles = StyleSheet.create({ foot: { height: 130, marginHorizontal: -space.gutter } });
