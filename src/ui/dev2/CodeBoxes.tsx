import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { CodeEntry } from '../CodeEntry';

type Props = {
  value: string;
  /** Gets the cleaned code: digits, or letters as capitals and digits, and no more than there are boxes. */
  onChange: (value: string) => void;
  length?: number;
  letters?: boolean;
  label?: string;
  autoFocus?: boolean;
};

/** Takes a short code. */
export function CodeBoxes({ length = 6, letters = false, label = 'Code', autoFocus = false, ...code }: Props) {
  return (
    <CodeEntry
      {...code}
      length={length}
      letters={letters}
      autoFocus={autoFocus}
      label={`${label}, ${code.value.length} of ${length}`}
      box={(character, isCurrent) => <Box character={character} isCurrent={isCurrent} />}
    />
  );
}

function Box({ character, isCurrent }: { character: string | undefined; isCurrent: boolean }) {
  const palette = useDev2();
  const { accent, fill, hair } = palette;
  const pop = useSelectPop(character !== undefined);
  const look = {
    backgroundColor: character ? accent.wash : fill,
    borderColor: character || isCurrent ? accent.rule : hair.card,
    boxShadow: isCurrent ? shadow.focus(palette) : undefined,
  };
  return (
    <Animated.View style={[styles.box, look, pop]}>
      {character ? (
        <DText s="code" maxFontSizeMultiplier={1.2}>
          {character}
        </DText>
      ) : null}
      {isCurrent && !character && <View style={[styles.caret, { backgroundColor: accent.base }]} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    minWidth: 0,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
  caret: { width: 2, height: 26, borderRadius: 1 },
});
