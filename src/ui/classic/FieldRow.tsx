import { type ReactNode, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { noRing } from '../parts/noRing';

type Props = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder?: string;
  label: string;
  /** Takes a code in place of words. */
  code?: boolean;
  error?: boolean;
  maxLength?: number;
  autoFocus?: boolean;
  /** Stands at the right end. */
  action?: ReactNode;
};

/** A line to write in, with what can be done with it. */
export function FieldRow({ label, code = false, error = false, action, ...input }: Props) {
  const { c } = useTheme();
  const [focused, setFocused] = useState(false);
  const atRest = focused ? c.gold : c['rule.strong'];
  return (
    <View
      style={[
        styles.row,
        { backgroundColor: c[focused ? 'gold.wash' : 'bg.raised'], borderColor: error ? c.rust : atRest },
      ]}
    >
      <TextInput
        {...input}
        accessibilityLabel={label}
        placeholderTextColor={c['text.faint']}
        selectionColor={c.gold}
        autoCapitalize={code ? 'characters' : 'words'}
        autoCorrect={false}
        spellCheck={false}
        autoComplete="off"
        importantForAutofill="no"
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[styles.input, code && styles.code, { color: c['text.primary'] }]}
      />
      {action}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 52,
    paddingLeft: 16,
    paddingRight: 6,
    borderWidth: control.hairline,
    borderRadius: 16,
  },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    ...noRing,
    fontSize: 16,
    ...faceOf('400'),
  },
  code: { fontSize: 17, letterSpacing: 2 },
});
