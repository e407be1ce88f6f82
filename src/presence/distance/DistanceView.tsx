/*
 * Lays out the distance screen: a glowing ground and a scrolling page with the back button, an
 * explanation, a range switch, the street field and the list. The range is the one piece of state
 * here; the data for the field and the finished rows come from the caller. Choosing a range other
 * than now replaces the field with a sentence, while the list stays below it.
 */
import { type ComponentProps, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SplitHeadline } from '@/design/type/headings';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { ScreenAmbient } from '@/ui/dev2/grounds';
import { BackButton } from '@/ui/dev2/IconButton';
import { type Range, RangeSwitch } from './RangeSwitch';
import { StreetField } from './StreetField';

type Props = {
  onBack: () => void;
  /**
   * Taken from the field's own props, so that whatever it needs passes through here unchanged.
   */
  field: ComponentProps<typeof StreetField>;
  /** Somebody shows exactly where they are. */
  exactShown: boolean;
  /** A row for each person, by its key. */
  children: ReactNode;
};

/** How far the people of a room are, as a picture and as a list. */
export function DistanceView({ onBack, field, exactShown, children }: Props) {
  const { body, muted } = useDev2();
  // The page keeps clear of the screen's unsafe edges itself. At the bottom it pads by at least
  // 44: an inset of 0 gives 22 + 22, one of 34 gives 34 + 22 = 56.
  const { top, bottom } = useSafeAreaInsets();
  const [range, setRange] = useState<Range>('now');
  // Leaving now unmounts `StreetField`, so its measured width and an open peek are gone, and both
  // start afresh on return.
  const isNow = range === 'now';
  return (
    <View style={styles.screen}>
      <Ground />
      <ElasticScrollView
        shield
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.content,
          { paddingTop: top + space.g4, paddingBottom: Math.max(bottom, 22) + 22 },
        ]}
      >
        <BackButton onPress={onBack} />
        <Enter index={0} style={styles.head}>
          <SplitHeadline lead="How far," tail="roughly." size={30} />
          <DText color={body}>
            {exactShown
              ? 'Anyone sharing their exact location shows how far they really are. Tap them to open Google Maps. ' +
                'Everyone else sits by their area, about a kilometre. The streets are drawn for feel.'
              : 'Everyone sits by their area, so it is never closer than about a kilometre. The streets are drawn for ' +
                'feel, not taken from a real map.'}
          </DText>
        </Enter>
        <Enter index={1} style={styles.range}>
          <RangeSwitch value={range} onChange={setRange} />
        </Enter>
        {isNow ? (
          <StreetField {...field} />
        ) : (
          <DText s="body.sm" color={muted}>
            We only keep each person's last update, so there's no history to show.
          </DText>
        )}
        <Enter index={3} style={[styles.list, { marginTop: isNow ? 14 : 22 }]}>
          {children}
        </Enter>
      </ElasticScrollView>
    </View>
  );
}

function Ground() {
  const { theme, deepA } = useDev2();
  // The glow fades to zero alpha at 65% of the radius. In the 320 wide box that radius is 160, so
  // the glow ends 104 from its middle, which lies at 40, 40 inside the screen's view.
  const glow = `radial-gradient(circle closest-side, ${deepA(theme === 'dark' ? 0.5 : 0.16)} 0%, ${deepA(0)} 65%)`;
  return (
    <>
      <ScreenAmbient variant="orbs" />
      <View aria-hidden style={[styles.glow, backgroundImage(glow)]} />
    </>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  glow: { position: 'absolute', left: -120, top: -120, width: 320, height: 320, pointerEvents: 'none' },
  content: { paddingHorizontal: space.gutter },
  head: { gap: space.g10, marginTop: space.g16 },
  range: { marginTop: 20, marginBottom: space.g14 },
  list: { gap: space.g8 },
});
