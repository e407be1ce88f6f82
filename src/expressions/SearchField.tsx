import { StyleSheet, TextInput, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { IconSearch } from '@/ui/classic/icons';
import { noRing } from '@/ui/parts/noRing';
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
  const focus = useFieldFocus(onSearching);
  return (
    <View style={[styles.field, { backgroundColor: c['plate.tint'] }]}>
      <IconSearch size={icon.sm} color={c['text.muted']} />
      <TextInput
        accessibilityLabel={label}
        placeholder={placeholder}
        placeholderTextColor={c['text.muted']}
        selectionColor={c.gold}
        autoCorrect={false}
        returnKeyType="search"
        onChangeText={onChangeText}
        {...focus}
        style={[styles.input, { color: c['text.primary'] }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[4],
    minHeight: control.touchMin - space[3],
    paddingHorizontal: space[7],
    borderRadius: radius.full,
  },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    ...noRing,
    fontSize: 14,
    ...faceOf('400'),
  },
});
