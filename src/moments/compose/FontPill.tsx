/*
 * Draws a pill with a sample in the current font and the font's name beside it. It holds no state:
 * a press calls the caller, who has to pass the new font back in. The next font is worked out here
 * just for the spoken label.
 */
import { StyleSheet, Text } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { fontFace, fontLabel, type MomentFont, nextFont } from '../momentLook';

/** Shows the font, and goes on to the next one. */
export function FontPill({ font, onPress }: { font: MomentFont; onPress: () => void }) {
  const { page, text } = useDev2();
  // The sample's size is 15 times the font's scale, rounded; a scale of 1.2 would give 18.
  const { face, scale } = fontFace(font);
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`Font: ${fontLabel(font)}. Tap for ${fontLabel(nextFont(font))}.`}
      hitSlop={5}
      onPress={onPress}
      style={[styles.pill, { backgroundColor: alpha(page, 0.45), borderColor: alpha(text, 0.12) }]}
    >
      <Text
        allowFontScaling={false}
        style={[styles.sample, { color: text, fontFamily: face, fontSize: Math.round(15 * scale) }]}
      >
        Aa
      </Text>
      <DText s="meta" weight="600" numberOfLines={1}>
        {fontLabel(font)}
      </DText>
    </Press>
  );
}

/**
 * With the hit slop of 5 above and below, the height of 34 can be touched over 44.
 */
const styles = StyleSheet.create({
  pill: {
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g5,
    paddingHorizontal: space.g12,
    borderWidth: 1,
    borderRadius: 17,
  },
  sample: { minWidth: 20, lineHeight: 20, textAlign: 'center' },
});
