/*
 * Draws the tab bar as one floating pill, in which the selected tab is an icon with its name and
 * the others are icons alone. Two things are placed by measured layout: the highlight, from the
 * cells that report to useSlidingPill, and the centre button, from an empty slot in the row. As
 * the selected cell is wider than the rest, a new selection can move both. The caller owns the
 * active tab and whether the menu is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { Press, useSlidingPill } from '@/design/motion/index';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { LAYER, overLayer } from '@/design/scroll/layers';
import { Hex } from '@/design/shapes/Hex';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { Centre } from './Centre';
import { ABOVE, tabBarFoot } from './clearance';
import { type TabBarProps, type TabButton, spokenLabel, tabButtons } from './tabBarProps';
import { UnreadBadge } from './UnreadBadge';

/** One floating pill, in which only the selected tab has its name. It is dark in every theme, and so is what it holds. */
export function PillTabBar(props: TabBarProps) {
  // The scope has to wrap Pill from outside: a useDev2 call in this component would still read the
  // palette of the screen around it.
  return (
    <Dev2Scope variant="dark">
      <Pill {...props} />
    </Dev2Scope>
  );
}

function Pill({ active, onSelect, onCentre, badges, me, open = false }: TabBarProps) {
  const palette = useDev2();
  const { bottom } = useSafeAreaInsets();
  const pill = useSlidingPill(active);
  // The left edge of the empty slot, or null until it has been laid out. The centre button waits
  // for it, so it never shows up at a wrong place first. The slot's x counts from the row, which
  // starts at the bar's inner edge, so it serves as `left` unchanged.
  const [orbLeft, setOrbLeft] = useState<number | null>(null);
  // Shared by the highlight and the selected cell, so the colours stay the same when the one takes
  // over from the other.
  const look = { backgroundColor: palette.accent.wash, borderColor: palette.accent.rule };
  const [home, circles, couples, you] = tabButtons.map((button) => {
    const isSelected = button.tab === active;
    const count = badges?.[button.tab] ?? 0;
    // The selected cell always has a border of width 1, transparent once the highlight is ready,
    // so its size doesn't jump at that moment. It draws no badge, but its spoken label still tells
    // the count.
    return (
      <Press
        key={button.tab}
        accessibilityRole="tab"
        accessibilityLabel={spokenLabel(button, count)}
        aria-selected={isSelected}
        onPress={() => onSelect(button.tab)}
        onLayout={pill.onCell(button.tab)}
        style={[styles.tab, isSelected && [styles.selected, !pill.ready && look]]}
      >
        {isSelected ? <Selected button={button} /> : <Idle button={button} count={count} me={me} />}
      </Press>
    );
  });
  const ground = {
    backgroundColor: palette.pillBarGround,
    borderColor: palette.hair.base,
    boxShadow: shadow.float(palette),
  };
  // The centre button lies beside the row and not in it, which keeps it out of the tablist and
  // paints it over the tabs.
  return (
    <View style={[styles.foot, { paddingBottom: tabBarFoot(bottom) }]}>
      <View style={[styles.bar, ground]}>
        <View accessibilityRole="tablist" style={styles.row}>
          {pill.ready && <Animated.View style={[styles.pill, look, pill.style]} />}
          {home}
          {circles}
          <View onLayout={onLaidOut(({ x }) => setOrbLeft(x))} style={styles.gap} />
          {couples}
          {you}
        </View>
        {orbLeft !== null && (
          <View style={[styles.centre, { left: orbLeft }]}>
            <Centre orb open={open} onPress={onCentre} />
          </View>
        )}
      </View>
    </View>
  );
}

function Selected({ button }: { button: TabButton }) {
  const { text } = useDev2().accent;
  // The icon of 'you' stays an outline, while the others are filled. The name keeps to one line
  // and may shrink, so large text is cut short before it pushes the other tabs out.
  return (
    <>
      {button.tab === 'you' ? (
        <button.Icon size={19} color={text} />
      ) : (
        <button.Icon size={19} color={text} fill={text} />
      )}
      <DText s="body.sm" weight="600" color={text} numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.label}>
        {button.label}
      </DText>
    </>
  );
}

function Idle({ button, count, me }: { button: TabButton; count: number; me: TabBarProps['me'] }) {
  const { muted } = useDev2();
  // The fixed height gives the badge the same place over an icon as over the avatar.
  return (
    <View style={styles.icon}>
      {button.tab === 'you' ? <Me me={me} /> : <button.Icon size={21} color={muted} />}
      <UnreadBadge count={count} />
    </View>
  );
}

function Me({ me }: { me: TabBarProps['me'] }) {
  // The hook runs even without `me`, then with undefined, and the letter falls back to 'Y'. As a
  // component of its own, this asks for the photo only while the 'you' tab isn't selected.
  const uri = usePersonPhoto(me?.userId);
  return <Hex size={size.meHexW} height={size.meHexH} tone="you" letter={me?.letter ?? 'Y'} uri={uri} />;
}

const styles = StyleSheet.create({
  foot: {
    ...overLayer(LAYER.bar),
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: ABOVE.pill,
    paddingHorizontal: space.g16,
    pointerEvents: 'box-none',
  },
  bar: {
    width: '100%',
    maxWidth: 520,
    height: size.pillBar,
    alignSelf: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.pillBar,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: space.g8,
  },
  gap: { width: size.pillOrb, height: size.pillOrb },
  centre: { position: 'absolute' },
  pill: { borderWidth: 1, borderRadius: radius.pill, pointerEvents: 'none' },
  tab: {
    height: 46,
    minWidth: 46,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g6,
  },
  selected: { paddingHorizontal: space.g14, borderWidth: 1, borderColor: 'transparent', borderRadius: radius.pill },
  label: { flexShrink: 1 },
  icon: { height: size.tabPillH, justifyContent: 'center' },
});
