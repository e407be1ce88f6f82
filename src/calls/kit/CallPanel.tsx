import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press } from '@/design/motion';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES_ALL } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconHangUp } from '@/ui/dev2/icons';
import type { InCallControl } from './inCallControl';

type Props = {
  controls: readonly InCallControl[];
  columns?: number;
  endLabel: string;
  onEnd: () => void;
  style?: StyleProp<ViewStyle>;
  onHeight?: (height: number) => void;
};

/** What can be done during a call, and its end. */
export function CallPanel({ controls, columns = 3, endLabel, onEnd, style, onHeight }: Props) {
  return (
    <View onLayout={onHeight && onLaidOut(({ height }) => onHeight(height))} style={[styles.panel, style]}>
      {/* Its words stay readable over a white picture. */}
      <GlassBackdrop body="sheet" radius={radius.lg} blur={25} />
      {controls.length > 0 && (
        <View style={styles.controls}>
          {controls.map(({ key, ...control }) => (
            <View key={key} style={[styles.place, { width: `${100 / columns}%` }]}>
              <ControlButton {...control} largestText={columns > 3 ? 1.15 : undefined} />
            </View>
          ))}
        </View>
      )}
      <EndButton label={endLabel} onPress={onEnd} />
    </View>
  );
}

type ButtonProps = Omit<InCallControl, 'key'> & {
  /** How far the phone's font size may enlarge the label, which has one line. */
  largestText: number | undefined;
};

function ControlButton({ label, name, glyph: Glyph, toggle, on, dim, largestText, onPress }: ButtonProps) {
  const { text, accent, over, onDeep, body } = useDev2();
  return (
    <Press
      accessibilityRole={toggle ? 'switch' : 'button'}
      accessibilityLabel={name}
      aria-checked={toggle ? on : undefined}
      disabled={dim}
      onPress={onPress}
      style={[styles.control, styles.whole, dim && styles.dim]}
    >
      <View style={[styles.disc, { backgroundColor: on ? text : over(0.12) }]}>
        <Glyph size={22} color={on ? accent.base : onDeep} />
      </View>
      <DText s="small" color={body} numberOfLines={1} maxFontSizeMultiplier={largestText}>
        {label}
      </DText>
    </Press>
  );
}

function EndButton({ label, onPress }: { label: string; onPress: () => void }) {
  const { danger, onDeep } = useDev2();
  const shadow = { boxShadow: `0 8px 20px ${alpha(danger, 0.4)}` };
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} onPress={onPress} style={styles.control}>
      <View style={[styles.end, shadow, { backgroundColor: danger }]}>
        <IconHangUp size={28} color={onDeep} />
      </View>
      <DText s="small" color={DEV2_COUPLES_ALL.leaveDark}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: space.g16,
    paddingTop: space.g18,
    paddingHorizontal: space.g16,
    paddingBottom: space.g16,
    borderRadius: radius.lg,
    overflow: 'hidden',
  },
  controls: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', rowGap: space.g14 },
  control: { alignItems: 'center', alignSelf: 'center', gap: space.g6, maxWidth: '100%' },
  place: { paddingHorizontal: 3 },
  whole: { alignSelf: 'stretch' },
  dim: { opacity: 0.45 },
  // Smaller where five stand side by side on a narrow phone.
  disc: {
    width: 56,
    maxWidth: '100%',
    aspectRatio: 1,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
  end: { width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center' },
});
