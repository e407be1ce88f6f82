/*
 * Draws the panel of a call: a wrapping row of round toggles and actions over a glass backdrop,
 * with the end button beneath. `CallControls` splits its props, giving each control to a
 * `ControlButton` and the rest to `EndButton`. It keeps no state, so whether a control is active
 * comes from the caller.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { TileButton } from '../parts/TileButton';
import { IconHangUp } from './icons';
import { pickedState } from '@/platform/keys/pickedState';

type Control = {
  key: string;
  label: string;
  /**
   * A function and not a finished node, because the colour depends on the theme and on whether the
   * control is active.
   */
  icon: (colour: string) => ReactNode;
  active?: boolean;
  onPress: () => void;
};

type EndProps = {
  onEnd: () => void;
  /**
   * "End call" when it isn't given. It stays the accessible name even when `round` hides the
   * words.
   */
  endLabel?: string;
  /** The end button is a disc without words. */
  round?: boolean;
};

/** What can be done during a call, and its end. */
export function CallControls({ controls, ...end }: EndProps & { controls: readonly Control[] }) {
  return (
    <View style={styles.panel}>
      <GlassBackdrop body="bar" radius={radius.lg} blur={25} />
      <View style={styles.controls}>
        {controls.map(({ key, ...control }) => (
          <ControlButton key={key} {...control} />
        ))}
      </View>
      <EndButton {...end} />
    </View>
  );
}

function ControlButton({ icon, active = false, ...control }: Omit<Control, 'key'>) {
  const { theme, page, text, onDeep, over, body } = useDev2();
  const ink = theme === 'light' ? text : onDeep; // white would be lost on the light panel
  // An active control swaps its colours: the disc is filled with the ink and the glyph takes the
  // page colour. At rest the glyph has the ink and the disc a faint tint.
  const well = [styles.disc, { backgroundColor: active ? ink : over(0.1) }];
  const words = { s: 'small', color: body, style: styles.label } as const;
  // `control` still holds the label and `onPress`, while `icon` and `active` were taken out above
  // since they are turned into looks here.
  return (
    <TileButton {...control} {...pickedState(active)} popOn={active} look={{ box: styles.control, well, text: words }}>
      {icon(active ? page : ink)}
    </TileButton>
  );
}

function EndButton({ onEnd, endLabel = 'End call', round = false }: EndProps) {
  const palette = useDev2();
  const { danger, onDeep } = palette;
  // The two shapes share the colours and the shadow. The round one is a disc of 72 with a larger
  // glyph; the pill has a least height and lets a long label shrink and wrap.
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={endLabel}
      onPress={onEnd}
      style={[
        styles.end,
        round ? styles.endDisc : styles.endPill,
        { backgroundColor: danger, boxShadow: shadow.decline(palette) },
      ]}
    >
      <IconHangUp size={round ? 28 : 22} color={onDeep} />
      {!round && (
        <DText s="button" color={onDeep} style={styles.endLabel}>
          {endLabel}
        </DText>
      )}
    </Press>
  );
}

/**
 * At 33% three controls fit in a row and a fourth wraps onto the next. The panel clips its
 * content, so that the backdrop keeps to the rounded corners.
 */
const styles = StyleSheet.create({
  panel: { gap: space.g18, padding: space.g18, borderRadius: radius.lg, overflow: 'hidden' },
  controls: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: space.g14 },
  control: { width: '33%', gap: space.g6 },
  disc: { width: 56, height: 56, borderRadius: 28 },
  label: { maxWidth: '100%' },
  end: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.g8 },
  endDisc: { alignSelf: 'center', width: 72, height: 72, borderRadius: 36 },
  endPill: { minHeight: size.primary, paddingHorizontal: space.g18, borderRadius: radius.pill },
  endLabel: { flexShrink: 1 },
});
