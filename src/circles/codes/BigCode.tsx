import { StyleSheet } from 'react-native';
import { DText } from '@/design/type/DText';
import { useFittingLine } from '@/platform/screen/fittingLine';

/** An invite code to be read out. Screen readers spell it. */
export function BigCode({ code, small = false }: { code: string; small?: boolean }) {
  return (
    <DText
      s={small ? 'code' : 'code.lg'}
      {...useFittingLine()}
      role="group"
      accessibilityLabel={`Invite code ${[...code].join(' ')}`}
      style={small ? styles.small : styles.large}
    >
      {code}
    </DText>
  );
}

const styles = StyleSheet.create({
  small: { fontSize: 26, lineHeight: 32, letterSpacing: 6 },
  large: { paddingLeft: 10, textAlign: 'center' }, // as much as the space that follows the last letter
});
