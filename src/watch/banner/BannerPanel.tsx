/*
 * Draws one line about what the partner watches, with a button to join and one to dismiss, and
 * reads that line out. It holds no state: what it shows comes in as `banner`, and both presses go
 * back to its owner. The panel lies in a layer as large as the screen, below the top inset, and
 * its layout changes with large text.
 */
import { useEffect } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type Arrival, Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { screenReader } from '@/platform/keys/screenReader';
import { Button } from '@/ui/classic/Button';
import { IconButton } from '@/ui/classic/IconButton';
import { IconClose } from '@/ui/dev2/icons';
import { bannerLine, type WatchBanner } from '../rules/banner';

const dropped: Arrival = {
  fromOpacity: 0,
  fromScale: 1,
  rise: -motion.toastRise,
  duration: motion.sheet,
  delay: 0,
  curve: motion.easeOut,
};

type Props = { banner: WatchBanner; onJoin: () => void; onDismiss: () => void };

/** Lies over the top of the screen, and lets every touch beside it through. */
export function BannerPanel({ banner, onJoin, onDismiss }: Props) {
  const { c } = useTheme();
  const still = useStill();
  const { top } = useSafeAreaInsets();
  const isLarge = useWindowDimensions().fontScale > 1; // beside the buttons there is room for a name at most
  const line = bannerLine(banner);
  // Runs again when the text differs: once the title is found, "a video" gives way to its name and
  // the new line is read out too, while a render with the same text stays silent.
  useEffect(() => screenReader.announce(line), [line]);
  return (
    <View style={[styles.layer, { paddingTop: top + space[4] }]}>
      <Arriving by={still ? null : dropped} fadeMs={still ? undefined : motion.crossfade}>
        <View
          style={[
            styles.panel,
            isLarge && styles.wrapped,
            shadowFor('card'),
            { backgroundColor: c['bg.raised'], borderColor: c.rule },
          ]}
        >
          <Text variant="body.sm" numberOfLines={2} style={isLarge ? styles.whole : styles.line}>
            {line}
          </Text>
          <Button label="Join" accessibilityLabel={`Join ${banner.name} in Watch`} onPress={onJoin} />
          <IconButton icon={IconClose} accessibilityLabel="Dismiss" variant="plain" onPress={onDismiss} />
        </View>
      </Arriving>
    </View>
  );
}

/**
 * In the layer, `box-none` leaves touches to its children alone, so the screen beneath stays in
 * use. With large text the line takes the full width, which pushes the buttons onto a row of their
 * own, at its end.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, paddingHorizontal: space.gutter, pointerEvents: 'box-none' },
  panel: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    padding: space[6],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  wrapped: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  line: { flex: 1, minWidth: 0 },
  whole: { width: '100%' },
});
