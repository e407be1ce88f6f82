/*
 * Dresses the shared switch, pill button and text field in the chat palette. Each control reads
 * its colours through useChatx, builds a look from them and leaves the behaviour to the shared
 * part. Whether a toggle is on or a chip is picked stays with the caller, who passes it in and
 * hears of presses; the danger button gets its busy state from useConfirmed.
 */
import { StyleSheet } from 'react-native';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { dev2Text } from '@/design/type/dev2Text';
import { faceOf } from '@/design/type/face';
import { pickedState } from '@/platform/keys/pickedState';
import { accentGround, edged } from '@/ui/dev2/buttonLook';
import { PillButton } from '@/ui/parts/PillButton';
import { Switch } from '@/ui/parts/Switch';
import { TextField, type TextFieldProps } from '@/ui/parts/TextField';
import { Segmented } from '@/ui/people/Segmented';
import { DEV2_CHATX, useChatx } from './chatx';
import { useConfirmed } from './useConfirmed';
import { XGlyph } from './XGlyph';

type ToggleProps = { value: boolean; onChange: (value: boolean) => void; label: string; small?: boolean };

/**
 * Both sizes leave 6 between height and knob (26 - 20 and 24 - 18), which is 3 above and 3 below a
 * centred knob.
 */
const sizes = {
  usual: { width: 44, height: 26, knob: 20, corner: 12 },
  small: { width: 40, height: 24, knob: 18, corner: 12 },
};

export function XToggle({ value, onChange, label, small = false }: ToggleProps) {
  const { p, dark } = useChatx();
  // The knob lies on the accent here, so in the dark it takes the colour meant for things on the
  // accent, and otherwise the light page colour.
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

/**
 * An unpicked chip passes a transparent edge instead of leaving the edge out, so both states go
 * through the same helper.
 */
export function XChip({ label, picked, onPress }: ChipProps) {
  const { p, pickedFill } = useChatx();
  return (
    <PillButton
      {...pickedState(picked)}
      look={{
        box: [styles.chip, picked ? edged(pickedFill, p.accentA(0.5)) : edged(p.sunken, 'transparent')],
        text: dev2Text('last'),
        ink: picked ? p.accent.text : p.text,
        oneLine: true,
        aside: 0,
      }}
      label={label}
      popOn={picked}
      onPress={onPress}
    />
  );
}

export function SearchField(input: Omit<TextFieldProps, 'look'>) {
  const { p, pickedFill, quiet } = useChatx();
  // The edge is the accent at 0.55 at rest and the full accent in focus: focus shows by colour,
  // while the border width stays 1 and nothing shifts.
  const look = {
    box: [styles.search, { backgroundColor: pickedFill, borderColor: p.accentA(0.55) }],
    focused: { borderColor: p.accent.base },
    text: [styles.field, { color: p.text }],
    placeholder: quiet,
    cursor: p.accent.base,
    selection: p.accentA(0.4),
  };
  // Both look and leading come after the caller's props, so a leading passed in would lose to the
  // magnifier.
  return <TextField {...input} look={look} leading={<XGlyph name="search" color={p.accent.text} />} />;
}

/**
 * The promise must give true only for success: false or a rejection makes the button usable again,
 * while true leaves it busy for good.
 */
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
  // A rejection is taken for a failure and goes no further, so a caller with an error to show has
  // to set it inside onPress.
  const { isBusy, press } = useConfirmed(onPress);
  const words = isBusy ? working : label;
  return (
    <PillButton
      look={{ box: [styles.roomy, edged(p.raised, alpha(danger, 0.5))], text: dev2Text('button'), ink: danger }}
      label={words}
      busy={isBusy}
      onPress={press}
    />
  );
}

type PrimaryProps = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  accessibilityHint?: string;
};

export function XPrimary(props: PrimaryProps) {
  const { p } = useChatx();
  // Later entries of a style array win, so styles.line sets the line height to 20 whatever the
  // body text brings.
  const look = {
    box: [styles.roomy, accentGround(p), { boxShadow: shadow.buttonLift(p) }],
    text: [dev2Text('body', { weight: '600' }), styles.line],
    ink: p.onAccent,
  };
  return <PillButton {...props} look={look} />;
}

const styles = StyleSheet.create({
  chip: { minHeight: 35, paddingVertical: 8, paddingHorizontal: 13 },
  search: {
    flex: 1,
    gap: space.g10,
    minHeight: 48,
    paddingHorizontal: space.g16,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  field: { paddingVertical: space.g12, fontSize: 15, ...faceOf('400') },
  roomy: { paddingVertical: space.g10 },
  line: { lineHeight: 20 },
});
