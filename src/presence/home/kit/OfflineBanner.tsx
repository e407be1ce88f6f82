/*
 * Draws a tinted strip saying that the user is offline, with a button to try again. It does not
 * watch the connection itself, so whoever renders it decides when it shows and what a retry does.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { IconWifiOff } from '@/ui/dev2/icons';

export function OfflineBanner({ onRetry }: { onRetry: () => void }) {
  const { warning, warningRule, text } = useDev2();
  // Fill and icon come from the same warning colour, the fill at 0.12 of its strength so that the
  // words stay readable on it.
  return (
    <View
      aria-live="polite"
      style={[styles.banner, { backgroundColor: alpha(warning, 0.12), borderColor: warningRule }]}
    >
      <IconWifiOff color={warning} />
      <DText s="body.sm" style={styles.words}>
        <Text style={faceOf('600')}>You're offline.</Text> Showing last known spots.
      </DText>
      <Press accessibilityRole="button" accessibilityLabel="Retry" hitSlop={10} onPress={onRetry}>
        <DText s="label" weight="600" color={text}>
          Retry
        </DText>
      </Press>
    </View>
  );
}

/**
 * The words take the width between icon and button and wrap there, so they do not push the button
 * out.
 */
const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g10,
    paddingVertical: space.g12,
    paddingHorizontal: space.cardPad,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  words: { flex: 1, minWidth: 0 },
});
