/*
 * Draws the room's pressable controls: round and full-size buttons, a pill, a row of tabs and an
 * answer option. Their colours come from the current theme, and presses go out through callbacks.
 * None of them keeps what is selected, so a parent has to pass the new value back in before the
 * look changes. The buttons and the pill hand a look to shared parts, while the tabs and the
 * option build their own pressable and its accessibility props.
 */
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import type { AsyncState } from '@/design/motion/maths';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { control, radius } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { pickedState } from '@/platform/keys/pickedState';
import { useBack } from '@/ui/back';
import { Button } from '@/ui/classic/Button';
import { ChevronLeft } from '@/ui/classic/signs';
import { radioState } from '@/ui/dev2/settings/radioState';
import type { Icon } from '@/ui/icon';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton as Round } from '@/ui/parts/RoundButton';

/**
 * Shared by the round button and the blank that stands in for it, so that both keep the same size.
 */
const ROUND = 38;

type RoundProps = {
  icon: Icon;
  label: string;
  onPress?: () => void;
  disabled?: boolean;
  /** "ring" has an outline in the accent. */
  tone?: 'plain' | 'ring';
};

export function RoundButton({ icon: Glyph, tone = 'plain', ...props }: RoundProps) {
  const { c } = useTheme();
  const ink = c['text.primary'];
  // False for the plain tone, which a style list skips, so no outline is drawn.
  const ring = tone === 'ring' && { borderWidth: control.hairline, borderColor: c['gold.wash.rule'] };
  return (
    <Round
      {...props}
      look={{ size: ROUND, box: [{ backgroundColor: alpha(ink, 0.07) }, ring], ink, press: PressScale }}
    >
      <Glyph size={18} color={ink} />
    </Round>
  );
}

/** The way back, where there is one. */
export function RoomBack() {
  const back = useBack();
  // With no way back, an empty box of 38 by 38 holds the button's place, so what stands beside it
  // doesn't shift.
  if (!back.show) return <View style={styles.none} />;
  return <RoundButton icon={ChevronLeft} label="Back" onPress={back.go} />;
}

type ButtonProps = {
  label: string;
  onPress?: () => void;
  disabled?: boolean;
  state?: AsyncState;
  quiet?: boolean;
  /** Only of a quiet one. */
  danger?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

export function RoomButton({ label, quiet = false, danger = false, style, ...props }: ButtonProps) {
  const { c } = useTheme();
  // Read by the quiet ground alone. Without quiet, danger changes nothing: the ground is gold and
  // the text has the page's colour.
  const edge = danger ? c.rust : alpha(c['text.primary'], 0.14);
  const ground = quiet
    ? { backgroundColor: alpha(c['text.primary'], 0.07), borderWidth: control.hairline, borderColor: edge }
    : { backgroundColor: c.gold };
  // The caller's style comes last in the list, so it can override both the minimum height and the
  // ground.
  return (
    <Button {...props} label={label} style={[styles.button, ground, style]}>
      <Text
        variant="label"
        weight="600"
        numberOfLines={2}
        color={quiet ? c[danger ? 'rust' : 'text.primary'] : c['bg.page']}
        style={styles.centred}
      >
        {label}
      </Text>
    </Button>
  );
}

type ChoiceProps = {
  label: string;
  selected: boolean;
  onPress: () => void;
  accessibilityLabel?: string;
  disabled?: boolean;
};

/**
 * The selection is told twice, by the colours and by pickedState. The latter is spread after the
 * caller's props, so it wins over a prop of the same name.
 */
export function PillChoice({ selected, ...props }: ChoiceProps) {
  const { c } = useTheme();
  const ink = c['text.primary'];
  const ground = selected
    ? { backgroundColor: c.gold }
    : { backgroundColor: alpha(ink, 0.07), borderWidth: control.hairline, borderColor: alpha(ink, 0.14) };
  const look = {
    box: [styles.choice, ground],
    text: classicText('meta', { weight: '600' }),
    ink: selected ? c['bg.page'] : ink,
    press: PressScale,
  };
  return <PillButton {...props} {...pickedState(selected)} look={look} />;
}

type TabsProps<Key extends string> = {
  options: readonly { key: Key; label: string }[];
  value: Key;
  onChange: (key: Key) => void;
  /** Show before the label of the selected one. */
  icon?: { readonly [key: string]: Icon | undefined };
};

export function UnderlineTabs<Key extends string>({ options, value, onChange, icon = {} }: TabsProps<Key>) {
  const { c } = useTheme();
  return (
    <View accessibilityRole="tablist" style={[styles.tabs, { borderColor: c.rule }]}>
      {options.map(({ key, label }) => {
        // When no option has the given value, each tab is drawn as unselected. Pressing the
        // selected tab still calls onChange, with the key it already has.
        const isSelected = key === value;
        // A key without an entry gives undefined, and the selected tab then shows its label alone.
        const Glyph = icon[key];
        // An unselected tab keeps its bottom edge and only makes it transparent, so the labels
        // don't jump by 2 when the selection moves.
        return (
          <Pressable
            key={key}
            accessibilityRole="tab"
            aria-selected={isSelected}
            accessibilityLabel={label}
            onPress={() => onChange(key)}
            style={[styles.tab, { borderColor: isSelected ? c.gold : 'transparent' }]}
          >
            {isSelected && Glyph && <Glyph size={14} color={c['text.primary']} />}
            <Text
              variant="body.sm"
              numberOfLines={1}
              weight={isSelected ? '500' : undefined}
              color={c[isSelected ? 'text.primary' : 'text.faint']}
            >
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

type OptionProps = {
  label: string;
  selected: boolean;
  onPress?: () => void;
  /** Whether it turned out right. */
  tone?: 'plain' | 'right' | 'wrong';
};

/** One answer of several. */
export function Option({ label, selected, onPress, tone = 'plain' }: OptionProps) {
  const { c } = useTheme();
  // Only the plain tone looks at the selection; the other two have one colour each. An unselected
  // option with the tone "wrong" thus gets a rust edge of 1.5, while its ground and text stay
  // those of an unselected one.
  const edges = { plain: selected ? c.gold : c['rule.strong'], right: c.gold, wrong: c.rust };
  // Tone and selection are drawn apart: the tone decides the edge, the selection the ground and
  // the text. Without onPress the option is disabled, which lets a settled answer be shown but not
  // pressed.
  return (
    <PressScale
      {...radioState(selected)}
      accessibilityLabel={label}
      onPress={onPress}
      disabled={!onPress}
      style={[
        styles.option,
        {
          borderWidth: selected || tone !== 'plain' ? 1.5 : control.hairline,
          borderColor: edges[tone],
          backgroundColor: c[selected ? 'gold.wash' : 'bg.raised'],
        },
      ]}
    >
      <Text variant="title.bar" weight="500" color={c[selected ? 'gold.text' : 'text.primary']}>
        {label}
      </Text>
    </PressScale>
  );
}

/**
 * The tabs share the row's width evenly through flex 1. The shrinking label lets long button text
 * wrap onto its second line instead of pushing past the edge.
 */
const styles = StyleSheet.create({
  none: { width: ROUND, height: ROUND },
  button: { minHeight: 48 },
  centred: { flexShrink: 1, textAlign: 'center' },
  choice: { minHeight: 38, paddingHorizontal: 14 },
  tabs: { flexDirection: 'row', borderBottomWidth: control.hairline },
  tab: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    minHeight: control.touchMin,
    marginBottom: -control.hairline, // over the row's own rule
    borderBottomWidth: 2,
  },
  option: { minHeight: 60, padding: 16, justifyContent: 'center', borderRadius: radius.xl },
});
