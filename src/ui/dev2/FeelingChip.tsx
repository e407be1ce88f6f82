import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { feelingColour } from '@/design/tokens/dev2People';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';

export type FeelingProps = {
  /** Decides the colours. */
  word: string;
  /** Shows in place of the word. */
  label?: string;
  picked?: boolean;
  onPress?: () => void;
};

/** A feeling in its colours, to be read or to be picked. */
export function FeelingChip({
  word,
  label = word,
  picked = false,
  onPress,
  large = false,
}: FeelingProps & { large?: boolean }) {
  const { dot, bg, fg } = feelingColour(word, useDev2().theme);
  const style = [
    styles.chip,
    large && styles.large,
    { backgroundColor: bg, borderColor: picked ? dot : 'transparent' },
  ];
  const text = (
    <DText s={large ? 'body.sm' : 'small'} weight={picked ? '600' : '400'} color={fg} numberOfLines={1}>
      {label}
    </DText>
  );
  if (!onPress) return <View style={style}>{text}</View>;
  return (
    <Press
      onPress={onPress}
      popOn={picked}
      hitSlop={6}
      accessibilityRole="button"
      accessibilityLabel={label}
      {...pickedState(picked)}
      style={style}
    >
      {text}
    </Press>
  );
}

/** Of what is picked. A chip always has room for it, or its neighbours would move over. */
export const PICKED_EDGE = 1.5;

const styles = StyleSheet.create({
  chip: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingVertical: 2 - PICKED_EDGE,
    paddingHorizontal: 8 - PICKED_EDGE,
    borderWidth: PICKED_EDGE,
    borderRadius: radius.pill,
  },
  large: { paddingVertical: 8 - PICKED_EDGE, paddingHorizontal: 13 - PICKED_EDGE },
});
