import type { ComponentProps } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { Press, TurningArc } from '@/design/motion';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { alpha } from '@/design/tokens/colourMaths';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { backgroundImage } from '@/platform/backgroundImage';
import { pickedState } from '@/platform/pickedState';
import { noRing } from '@/ui/parts/noRing';
import { Switch } from '@/ui/parts/Switch';
import { Segmented } from '@/ui/people/Segmented';
import { DEV2_CHATX, useChatx } from './chatx';
import { useConfirmed } from './useConfirmed';
import { XGlyph } from './XGlyph';

type ToggleProps = { value: boolean; onChange: (value: boolean) => void; label: string; small?: boolean };

const sizes = {
  usual: { width: 44, height: 26, knob: 20, corner: 12 },
  small: { width: 40, height: 24, knob: 18, corner: 12 },
};

export function XToggle({ value, onChange, label, small = false }: ToggleProps) {
  const { p, dark } = useChatx();
  const on = { track: p.accent.base, knob: dark ? p.onAccent : DEV2_BASE.light.page };
  const off = { track: p.tile2, knob: DEV2_CHATX.knobOff };
  return (
    <Switch
      value={value}
      onChange={onChange}
      label={label}
      size={sizes[small ? 'small' : 'usual']}
      colours={value ? on : off}
    />
  );
}

/** One of a few, side by side. */
export const XSegmented = Segmented;

type ChipProps = { label: string; picked: boolean; onPress: () => void };

export function XChip({ label, picked, onPress }: ChipProps) {
  const { p, pickedFill } = useChatx();
  return (
    <Press
      accessibilityRole="button"
      {...pickedState(picked)}
      popOn={picked}
      hitSlop={{ top: 6, bottom: 6 }}
      onPress={onPress}
      style={[
        styles.chip,
        { backgroundColor: picked ? pickedFill : p.sunken, borderColor: picked ? p.accentA(0.5) : 'transparent' },
      ]}
    >
      <DText s="last" numberOfLines={1} color={picked ? p.accent.text : p.text}>
        {label}
      </DText>
    </Press>
  );
}

export function SearchField(input: ComponentProps<typeof TextInput>) {
  const { p, pickedFill, quiet } = useChatx();
  return (
    <View style={[styles.search, { backgroundColor: pickedFill, borderColor: p.accentA(0.55) }]}>
      <XGlyph name="search" color={p.accent.text} />
      <TextInput
        placeholderTextColor={quiet}
        cursorColor={p.accent.base}
        selectionColor={p.accentA(0.4)}
        {...input}
        style={[styles.field, { color: p.text }]}
      />
    </View>
  );
}

type DangerProps = {
  label: string;
  /** What it says while it is at work. */
  working: string;
  /** Answers whether it is done. */
  onPress: () => Promise<boolean>;
};

/** For what can't be undone. Once it is done, whoever shows it takes it away. */
export function DangerButton({ label, working, onPress }: DangerProps) {
  const { p, danger } = useChatx();
  const { isBusy, press } = useConfirmed(onPress);
  const words = isBusy ? working : label;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={words}
      disabled={isBusy}
      busy={isBusy}
      onPress={press}
      style={[styles.button, styles.edged, { backgroundColor: p.raised, borderColor: alpha(danger, 0.5) }]}
    >
      {isBusy && <TurningArc color={danger} />}
      <DText s="button" color={danger} style={styles.words}>
        {words}
      </DText>
    </Press>
  );
}

type PrimaryProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  accessibilityHint?: string;
};

export function XPrimary({ label, onPress, disabled = false, busy = false, accessibilityHint }: PrimaryProps) {
  const { p } = useChatx();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={accessibilityHint}
      disabled={disabled || busy}
      busy={busy}
      onPress={onPress}
      style={[
        styles.button,
        { backgroundColor: p.accent.base, boxShadow: shadow.buttonLift(p) },
        backgroundImage(gradient.button(p)),
        disabled && styles.disabled,
      ]}
    >
      {busy && <TurningArc color={p.onAccent} />}
      <DText weight="600" color={p.onAccent} numberOfLines={2} style={styles.words}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: { paddingVertical: 8, paddingHorizontal: 13, borderWidth: 1, borderRadius: radius.pill },
  search: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g10,
    minHeight: 48,
    paddingHorizontal: space.g16,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  field: {
    flex: 1,
    minWidth: 0,
    paddingVertical: space.g12,
    fontSize: 15,
    ...noRing,
    ...faceOf('400'),
  },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g8,
    minHeight: 52,
    paddingVertical: space.g10,
    paddingHorizontal: space.gutter,
    borderRadius: radius.pill,
  },
  edged: { borderWidth: 1 },
  disabled: { opacity: 0.5 },
  words: { flexShrink: 1, lineHeight: 20, textAlign: 'center' },
});
