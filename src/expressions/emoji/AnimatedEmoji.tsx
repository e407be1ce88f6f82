import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { VectorAnimation } from '@/platform/pictures/vectorAnimation';
import { EXPRESSION } from '../expressionSizes';
import { emojiAnimations } from './emojiAnimations';
import { emojiName } from './emojiNames';

type Props = {
  emoji: string;
  /** The side of its square, whatever the phone's text size. */
  size: number;
  /** It plays once when this isn't given. */
  loop?: boolean;
  /** Each change plays it again. */
  replay?: number;
};

/** An emoji as a picture that moves where it has an animation. */
export function AnimatedEmoji({ emoji, size, loop = false, replay = 0 }: Props) {
  const { text } = useDev2();
  const animation = useAnimation(emoji, !useStill());
  const fontSize = Math.round(size * EXPRESSION.glyphFill * 0.86);
  const glyph = (
    <Text allowFontScaling={false} style={[styles.glyph, { fontSize, lineHeight: size, color: text }]}>
      {emoji}
    </Text>
  );
  return (
    <View
      accessibilityRole="image"
      accessibilityLabel={emojiName(emoji)}
      style={[styles.box, { width: size, height: size }]}
    >
      {animation ? <VectorAnimation animation={animation} loop={loop} replay={replay} otherwise={glyph} /> : glyph}
    </View>
  );
}

function useAnimation(emoji: string, mayMove: boolean) {
  const [shown, setShown] = useState(() => ({ emoji, animation: emojiAnimations.held(emoji) }));
  if (shown.emoji !== emoji) setShown({ emoji, animation: emojiAnimations.held(emoji) });
  const isMissing = mayMove && !shown.animation;
  useEffect(() => {
    if (!isMissing) return;
    let isLeft = false;
    void emojiAnimations.load(emoji).then((animation) => isLeft || setShown({ emoji, animation }));
    return () => void (isLeft = true);
  }, [emoji, isMissing]);
  return mayMove ? shown.animation : null;
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' }, // what counts as one emoji can be drawn as many
  glyph: { textAlign: 'center' },
});
