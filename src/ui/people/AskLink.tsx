import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';

type Props = { label: string; onPress?: () => void; done?: boolean };

/** Asks for something once, and then says that it was asked. */
export function AskLink({ label, onPress, done = false }: Props) {
  const { accent, faint } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={done}
      hitSlop={8}
      style={styles.link}
    >
      <DText s="body.sm" color={done ? faint : accent.text} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({ link: { marginTop: 4, alignSelf: 'center' }, label: { textAlign: 'center' } });
