import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { growingField } from '@/platform/screen/growingField';
import { IconSend } from '@/ui/dev2/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import { TextField } from '@/ui/parts/TextField';

type Props = {
  /** Gets the text without the space around it. Answers false when it couldn't be taken: then it comes back. */
  onSend: (text: string) => unknown;
  placeholder: string;
  maxLength: number;
};

/** Where a text of the secret chat is written. */
export function SecretComposer({ onSend, placeholder, maxLength }: Props) {
  const [text, setText] = useState('');
  const { bottom } = useSafeAreaInsets();
  const { page, raised, hair, text: ink, faint, muted, accent, accentA, onAccent } = useDev2();
  const words = text.trim();

  async function send() {
    setText('');
    if ((await onSend(words)) === false) setText((written) => written || words);
  }

  return (
    <View style={{ backgroundColor: page }}>
      {text.length >= maxLength && (
        <DText s="small" color={muted} aria-live="polite" style={styles.full}>
          {`Messages can be up to ${maxLength.toLocaleString('en-GB')} characters. The rest is left out.`}
        </DText>
      )}
      <View style={[styles.row, { paddingBottom: 22 + bottom }]}>
        <TextField
          value={text}
          onChangeText={setText}
          placeholder={placeholder}
          label={placeholder}
          maxLength={maxLength}
          multiline
          look={{
            box: [styles.box, { backgroundColor: raised, borderColor: hair.base }],
            focused: {},
            text: [styles.text, growingField, { color: ink }],
            placeholder: faint,
            cursor: accent.base,
            selection: accentA(0.4),
          }}
        />
        <RoundButton
          label="Send"
          disabled={words === ''}
          onPress={() => void send()}
          look={{ size: 48, box: { backgroundColor: accent.base }, ink: onAccent }}
        >
          <IconSend size={18} strokeWidth={1.9} color={onAccent} />
        </RoundButton>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  full: { paddingTop: 10, paddingHorizontal: space.g18, textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 9, paddingTop: 10, paddingHorizontal: space.g18 },
  box: { flex: 1, minHeight: 48, paddingHorizontal: 16, borderWidth: 1, borderRadius: radius.lg },
  text: { maxHeight: 120, paddingVertical: 12, fontSize: 14, ...faceOf('400') },
});
