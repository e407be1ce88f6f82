/*
 * Draws the panel of a running call: a wrapping grid of controls and, below it, the button that
 * ends the call. The controls come in as plain data with their own handlers, so the panel keeps no
 * call state and passes presses straight back. It can also tell its height from its layout, for a
 * caller that has to know how much it covers.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES_ALL } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { IconHangUp } from '@/ui/dev2/icons';
import { TileButton } from '@/ui/parts/TileButton';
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
  // A place is 100 / columns percent wide: with three columns that is 33.3%, and a fourth control
  // wraps to a centred second row. Without controls the grid is left out, and the end button
  // stands alone. Past three columns the labels may grow by 1.15 at most, as their places are
  // narrower.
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

/**
 * `key` is left out because the panel puts it on the view around the button, and React doesn't
 * hand a key on as a prop.
 */
type ButtonProps = Omit<InCallControl, 'key'> & {
  /** How far the phone's font size may enlarge the label, which has one line. */
  largestText: number | undefined;
};

/**
 * With `toggle` it is announced as a switch with its checked state. Without it, it is a plain
 * button, and `on` shows in its colours alone.
 */
function ControlButton({ label, name, glyph: Glyph, toggle, on, dim, largestText, onPress }: ButtonProps) {
  const { text, accent, over, onDeep, body } = useDev2();
  // A control that is on swaps its colours: the disc takes the text colour and the glyph the
  // accent.
  const well = [styles.disc, { backgroundColor: on ? text : over(0.12) }];
  const fitting = useFittingLine({ least: 0.6 });
  const words = { s: 'small', color: body, maxFontSizeMultiplier: largestText, ...fitting } as const;
  return (
    <TileButton
      look={{ box: [styles.control, styles.whole], well, text: words, dim: 0.45 }}
      label={label}
      accessibilityRole={toggle ? 'switch' : 'button'}
      accessibilityLabel={name}
      aria-checked={toggle ? on : undefined}
      disabled={dim}
      onPress={onPress}
    >
      <Glyph size={22} color={on ? accent.base : onDeep} />
    </TileButton>
  );
}

/**
 * It takes no disabled state, so the call can be ended whatever the controls above allow.
 */
function EndButton(props: { label: string; onPress: () => void }) {
  const { danger, onDeep } = useDev2();
  const well = [styles.end, { backgroundColor: danger, boxShadow: `0 8px 20px ${alpha(danger, 0.4)}` }];
  const text = { s: 'small', color: DEV2_COUPLES_ALL.leaveDark } as const;
  return (
    <TileButton {...props} look={{ box: styles.control, well, text }}>
      <IconHangUp size={28} color={onDeep} />
    </TileButton>
  );
}

/**
 * `maxWidth` and `aspectRatio` together let a disc shrink and stay round. A place 50 wide leaves
 * 44 between its paddings of 3, so the disc is 44 by 44, and a radius of 28 is still more than
 * half of that.
 */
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
  control: { alignSelf: 'center', gap: space.g6, maxWidth: '100%' },
  place: { paddingHorizontal: 3 },
  whole: { alignSelf: 'stretch' },
  // Smaller where five stand side by side on a narrow phone.
  disc: { width: 56, maxWidth: '100%', aspectRatio: 1, borderRadius: 28 },
  end: { width: 72, height: 72, borderRadius: 36 },
});
