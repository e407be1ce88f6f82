/*
 * Draws the head of the You tab from its props alone: the picture beside a block with name, email
 * and sharing line. Picture and text are two separate press targets that call the same `onPress`,
 * and the text block is read out as one button named after the user.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { PhotoHex } from './PhotoHex';

type Props = {
  name: string;
  letter: string;
  photoUri: string | null;
  /**
   * Undefined or empty leaves the line out altogether.
   */
  email: string | undefined;
  /** How widely the user shares. */
  line: string;
  onPress: () => void;
};

/** Who the user is. Both halves lead to their profile. */
export function YouHead({ name, letter, photoUri, email, line, onPress }: Props) {
  // The accent colour sets the sharing line apart from the faint email above it.
  const { accent, faint } = useDev2();
  return (
    <View style={styles.head}>
      <PhotoHex letter={letter} photoUri={photoUri} onPress={onPress} />
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${name}. Your profile`}
        onPress={onPress}
        style={styles.words}
      >
        <DText s="title.sheet" role="heading" numberOfLines={2}>
          {name}
        </DText>
        {!!email && (
          <DText s="small" color={faint} numberOfLines={1}>
            {email}
          </DText>
        )}
        <DText s="small" color={accent.text}>
          {line}
        </DText>
      </Press>
    </View>
  );
}

/**
 * The minimum height keeps the text block easy to press even when it holds little text.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g16, paddingTop: 22 },
  words: { flex: 1, minWidth: 0, minHeight: 44, justifyContent: 'center', gap: space.g2 },
});
