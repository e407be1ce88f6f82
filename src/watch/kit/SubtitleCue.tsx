/*
 * Lays one subtitle over the bottom of its parent, centred on a translucent plate. The outer view
 * spans the width less a margin and lets touches through to what lies beneath; the plate is as
 * wide as its text needs, and the text is cut off after three lines.
 */
import { StyleSheet, View } from 'react-native';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

/** A subtitle over the foot of the stage. */
export const SubtitleCue = ({ text }: { text: string }) => (
  <View style={styles.place}>
    <View style={styles.plate}>
      <DText s="body.sm" color={DEV2_COUPLES.videoText} numberOfLines={3} aria-live="polite" style={styles.text}>
        {text}
      </DText>
    </View>
  </View>
);

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.g16,
    right: space.g16,
    bottom: space.g12,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  plate: {
    maxWidth: '100%',
    paddingVertical: space.g4,
    paddingHorizontal: space.g10,
    borderRadius: radius.xs,
    backgroundColor: alpha(DEV2_COUPLES.videoShade, 0.85),
  },
  text: { textAlign: 'center' },
});
