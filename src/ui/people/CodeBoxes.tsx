import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { CodeEntry } from '../CodeEntry';

type Props = {
  value: string;
  /** Gets capitals and digits alone, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  autoFocus?: boolean;
  error?: boolean;
};

/** Takes an invite code. */
export function CodeBoxes({ length = 6, autoFocus = false, error = false, ...code }: Props) {
  return (
    <CodeEntry
      {...code}
      length={length}
      letters
      autoFocus={autoFocus}
      label="Invite code"
      hint="Type the 6-character code from the person who invited you"
      box={(character, isCurrent) => <Box character={character} hasCaret={isCurrent && !character} isWrong={error} />}
    />
  );
}

type BoxProps = { character?: string; hasCaret: boolean; isWrong: boolean };

function Box({ character, hasCaret, isWrong }: BoxProps) {
  const { accent, accentA, over, warningRule } = useDev2();
  const edge = character || hasCaret ? accentA(0.55) : over(0.14);
  const ground = character ? accent.wash : over(0.06);
  return (
    <View style={[styles.box, { backgroundColor: ground, borderColor: isWrong ? warningRule : edge }]}>
      {character && (
        <DText s="code" maxFontSizeMultiplier={1.2}>
          {character}
        </DText>
      )}
      {hasCaret && <View style={[styles.caret, { backgroundColor: accent.base }]} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    minWidth: 0,
    maxWidth: 64,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  caret: { width: 2, height: 26, borderRadius: 1 },
});
