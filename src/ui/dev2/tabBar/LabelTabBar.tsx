/*
 * Draws a bar of four named tabs with a round button in the middle. The cells report their layout
 * to useSlidingPill, which places one highlight behind the active tab; until that is ready, the
 * selected cell paints the highlight itself. Presses go to the caller, which owns both the active
 * tab and whether the menu is open.
 */
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press, useSlidingPill } from '@/design/motion/index';
import { LAYER, overLayer } from '@/design/scroll/layers';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useSettled } from '@/ui/useSettled';
import { Centre } from './Centre';
import { ABOVE, tabBarFoot } from './clearance';
import { type TabBarProps, type TabButton, spokenLabel, tabButtons } from './tabBarProps';
import { UnreadBadge } from './UnreadBadge';

/** Icons over their names. It lies over the foot of the screen, which fades out beneath it. */
export function LabelTabBar({ active, onSelect, onCentre, badges, open = false, inFront }: TabBarProps) {
  const palette = useDev2();
  // With 'box-only' a view takes the touches meant for its children, so no button reacts until
  // useSettled returns true. The row and the centre button are siblings, so each needs the style
  // for itself.
  const settling = !useSettled(inFront) && styles.settling;
  const { bottom } = useSafeAreaInsets();
  // Centres the highlight across its cell. If a cell 80 wide began at 6 and the highlight were 56
  // wide, it would start at 6 + 24 / 2 = 18.
  const pill = useSlidingPill(active, ({ x, y, width }) => ({
    x: x + (width - size.tabPillW) / 2,
    y: y + PILL_TOP,
    width: size.tabPillW,
    height: size.tabPillH,
  }));
  // Taken apart by position, so the order of tabButtons decides which tab lands on which side of
  // the centre. A tab without a badge entry counts as 0.
  const [home, circles, couples, you] = tabButtons.map((button) => (
    <Tab
      key={button.tab}
      button={button}
      count={badges?.[button.tab] ?? 0}
      isSelected={button.tab === active}
      isMarked={button.tab === active && !pill.ready}
      onPress={() => onSelect(button.tab)}
      onLayout={pill.onCell(button.tab)}
    />
  ));
  // Glass, highlight and tabs are painted in this order, each over the one before. The gap has the
  // same flex as a tab and so keeps a fifth of the row free for the centre button. The foot and
  // the bar are 'box-none', so a touch that meets none of their children reaches the screen
  // beneath.
  return (
    <View style={[styles.foot, { paddingBottom: tabBarFoot(bottom) }, backgroundImage(gradient.fade(palette))]}>
      <View style={styles.bar}>
        <View accessibilityRole="tablist" style={[styles.row, settling]}>
          <View style={styles.glass}>
            <GlassBackdrop body="bar" blur={36} radius={radius.xl} />
          </View>
          {pill.ready && <Animated.View style={[styles.pill, { backgroundColor: palette.accent.wash }, pill.style]} />}
          {home}
          {circles}
          <View style={styles.gap} />
          {couples}
          {you}
        </View>
        <View style={[styles.centre, settling]}>
          <Centre open={open} onPress={onCentre} />
        </View>
      </View>
    </View>
  );
}

type TabProps = {
  button: TabButton;
  count: number;
  isSelected: boolean;
  /** Nothing else marks it yet. */
  isMarked: boolean;
  onPress: () => void;
  onLayout: ReturnType<ReturnType<typeof useSlidingPill>['onCell']>;
};

/**
 * `press` is left with onPress and onLayout. Both must go to the outermost element, as the
 * highlight is placed by the cell's box within the row.
 */
function Tab({ button, count, isSelected, isMarked, ...press }: TabProps) {
  const { accent, faint } = useDev2();
  const ink = isSelected ? accent.text : faint;
  return (
    <Press
      {...press}
      accessibilityRole="tab"
      accessibilityLabel={spokenLabel(button, count)}
      aria-selected={isSelected}
      style={styles.tab}
    >
      <View style={[styles.icon, isMarked && { backgroundColor: accent.wash }]}>
        <button.Icon size={size.tabIcon} color={ink} />
        <UnreadBadge count={count} />
      </View>
      <DText s="tab" weight={isSelected ? '500' : '400'} color={ink} numberOfLines={1} maxFontSizeMultiplier={1.3}>
        {button.label}
      </DText>
    </Press>
  );
}

/**
 * Both the highlight's y and the tab's top padding use this, which keeps the highlight level with
 * the icon's box.
 */
const PILL_TOP = 8;

const styles = StyleSheet.create({
  settling: { pointerEvents: 'box-only' }, // and lets none through to what lies beneath
  foot: {
    ...overLayer(LAYER.bar),
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingTop: ABOVE.label + size.tabCentreLift,
    paddingHorizontal: space.g16,
    pointerEvents: 'box-none',
  },
  bar: { width: '100%', maxWidth: 520, alignSelf: 'center', pointerEvents: 'box-none' },
  row: { height: size.tabBar, flexDirection: 'row', paddingHorizontal: space.g6 },
  glass: { ...StyleSheet.absoluteFill, borderRadius: radius.xl, overflow: 'hidden', pointerEvents: 'none' },
  pill: { borderRadius: radius.pill, pointerEvents: 'none' },
  tab: { flex: 1, minWidth: 0, alignItems: 'center', gap: space.g2, paddingTop: PILL_TOP },
  gap: { flex: 1 },
  icon: {
    width: size.tabPillW,
    height: size.tabPillH,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  centre: { position: 'absolute', top: -size.tabCentreLift, alignSelf: 'center' },
});
