import { useRef } from 'react';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { CODE_LEN, CODE_MAX, cleanCode } from '../signInRules';
import { ob } from './layout';
import { ObCodeBoxes } from './ObCodeBoxes';
import { TextLink } from './pills';
import { ObGlass } from './surfaces';
import { ResendIn } from './texts';

type Props = {
  /** The digits typed so far. */
  value: string;
  onChange: (code: string) => void;
  error?: boolean;
  /** The keyboard's own key; the entry never submits by itself. */
  onSubmit: () => void;
  /** Seconds until a new code can be asked for. */
  cooldown: number;
  onResend: () => void;
  resending?: boolean;
  disabled?: boolean;
  autoFocus?: boolean;
};

/** Takes the code from an e-mail. It is typed, pasted or filled in by the phone into a field that nobody sees. */
export function ObCodeEntry({ value, onChange, error = false, onSubmit, autoFocus = true, ...resend }: Props) {
  const field = useRef<TextInput>(null);
  return (
    <ObGlass>
      <Pressable
        onPress={() => field.current?.focus()}
        accessibilityRole="button"
        accessibilityLabel={`Code from the email, ${value.length} of ${CODE_LEN} digits entered`}
      >
        <ObCodeBoxes value={value} length={Math.max(CODE_LEN, value.length)} error={error} />
      </Pressable>
      <TextInput
        ref={field}
        value={value}
        onChangeText={(text) => onChange(cleanCode(text))}
        onSubmitEditing={onSubmit}
        maxLength={CODE_MAX}
        autoFocus={autoFocus}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        textContentType="oneTimeCode"
        importantForAutofill="yes"
        caretHidden
        accessibilityLabel="Code from the email"
        style={styles.field}
      />
      <View style={ob.resend}>
        <Resend {...resend} />
      </View>
    </ObGlass>
  );
}

type ResendProps = Pick<Props, 'cooldown' | 'onResend' | 'resending' | 'disabled'>;

function Resend({ cooldown, onResend, resending = false, disabled = false }: ResendProps) {
  if (cooldown > 0) return <ResendIn seconds={cooldown} />;
  return (
    <TextLink label={resending ? 'Sending…' : 'Send a new code'} onPress={onResend} disabled={disabled || resending} />
  );
}

const styles = StyleSheet.create({
  // Under the boxes, which so stay above the keyboard.
  field: { position: 'absolute', bottom: 0, left: 0, width: 1, height: 1, padding: 0, opacity: 0, outlineWidth: 0 },
});
