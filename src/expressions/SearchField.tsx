/*
 * Dresses the shared TextField as a rounded search box in the colours of the theme. It holds no
 * text and passes no value down: the parent hears of changes through `onChangeText`, and of the
 * focus through `onSearching`.
 */
import { StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { IconSearch } from '@/ui/classic/icons';
import { TextField } from '@/ui/parts/TextField';
import { useFieldFocus } from './useFieldFocus';

type Props = {
  label: string;
  placeholder: string;
  onChangeText: (text: string) => void;
  /** Whether it has the focus, and with it perhaps a keyboard. */
  onSearching: (on: boolean) => void;
};

/** Where to write what a tab shall show. */
export function SearchField({ label, placeholder, onChangeText, onSearching }: Props) {
  const { c } = useTheme();
  // What this returns is spread last onto the TextField, so its props win over any of the same
  // name before it.
  const focus = useFieldFocus(onSearching);
  const look = {
    box: [styles.field, { backgroundColor: c['plate.tint'] }],
    focused: {},
    text: [styles.input, { color: c['text.primary'] }],
    placeholder: c['text.muted'],
    cursor: c.gold,
    selection: c.gold,
  };
  return (
    <TextField
      look={look}
      label={label}
      placeholder={placeholder}
      leading={<IconSearch size={icon.sm} color={c['text.muted']} />}
      autoCorrect={false}
      returnKeyType="search"
      onChangeText={onChangeText}
      {...focus}
    />
  );
}

/**
 * The box is lower than `control.touchMin` by `space[3]`. The input's negative margins, half of
 * that above and half below, give the same amount back.
 */
const styles = StyleSheet.create({
  field: {
    gap: space[4],
    minHeight: control.touchMin - space[3],
    paddingHorizontal: space[7],
    borderRadius: radius.full,
  },
  /** Higher than its box, so that a finger finds it. */
  input: { marginVertical: -space[3] / 2, paddingVertical: 0, fontSize: 14, ...faceOf('400') },
});
