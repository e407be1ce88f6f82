/*
 * Shows a short message with a tick in a pill, in a strip that lets presses through. It has no
 * timer: the message stays until the caller passes null or another one.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { DrawnTick } from '@/ui/classic/Tick';
import { toastArrival } from './toastArrival';

type Props = {
  message: string | null;
  /** Where its strip stands, which is as wide as the screen. */
  place: StyleProp<ViewStyle>;
};

/** A few words about something that has just been done. */
export function Toast({ message, place }: Props) {
  const { c } = useTheme();
  // With reduced motion there is no arrival movement, and the crossfade time isn't set either.
  const still = useStill();
  // The message is the key, so a new text mounts a new pill that arrives afresh. The same text
  // twice in a row changes nothing, unless null came between.
  return (
    <View style={[styles.strip, place]}>
      {message !== null && (
        <Arriving key={message} by={still ? null : toastArrival} fadeMs={still ? undefined : motion.crossfade}>
          <View role="alert" aria-live="polite" style={[styles.pill, { backgroundColor: c.ink }]}>
            <DrawnTick size={14} color={c['ink.on']} />
            <Text variant="meta" color={c['ink.on']}>
              {message}
            </Text>
          </View>
        </Arriving>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[4],
    paddingHorizontal: space[9],
    paddingVertical: space[5],
    borderRadius: radius.full,
  },
});
