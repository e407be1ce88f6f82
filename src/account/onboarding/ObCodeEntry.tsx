import { View } from 'react-native';
import { CodeField } from '@/ui/parts/CodeField';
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
  return (
    <ObGlass>
      <CodeField
        drawing={{
          accessibilityRole: 'button',
          accessibilityLabel: `Code from the email, ${value.length} of ${CODE_LEN} digits entered`,
        }}
        value={value}
        onChangeText={(text) => onChange(cleanCode(text))}
        onSubmitEditing={onSubmit}
        maxLength={CODE_MAX} // leaves room for "12-34-56" and "123 456"
        autoFocus={autoFocus}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        textContentType="oneTimeCode"
        importantForAutofill="yes"
        accessibilityLabel="Code from the email"
      >
        <ObCodeBoxes value={value} length={Math.max(CODE_LEN, value.length)} error={error} />
      </CodeField>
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
