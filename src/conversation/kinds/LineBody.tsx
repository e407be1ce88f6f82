/*
 * Puts the content of a line in one `Pressable` whose press follows `pending`. A failed line calls
 * `onRetry`, a sending one ignores the tap and is dimmed, and one with neither state calls
 * `onPress`. The hold handler goes through `heldMenu` whatever the state.
 */
import type { ReactNode } from 'react';
import { Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { heldMenu } from '@/platform/keys/heldMenu';
import { HOLD_MS } from '../base/Bubble';
import type { Pending } from '../thread/threadRow';

type Props = Pick<PressableProps, 'accessible' | 'role' | 'accessibilityLabel' | 'accessibilityHint'> & {
  pending?: Pending;
  onPress?: () => void;
  onHold?: () => void;
  /** Takes the place of `onPress` once sending has failed. */
  onRetry?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The part of a line that a finger can press. */
export function LineBody({ pending, onPress, onHold, onRetry, style, ...rest }: Props) {
  // The failed role and hint are spread after `rest`, so they win over the caller's own. Spreading
  // `false` adds nothing.
  const hasFailed = pending === 'failed';
  const isSending = pending === 'sending';
  return (
    <Pressable
      {...rest}
      {...(hasFailed && { role: 'button', accessibilityHint: 'Not sent. Tap to try again.' })}
      aria-busy={isSending}
      onPress={hasFailed ? onRetry : isSending ? undefined : onPress}
      delayLongPress={HOLD_MS}
      {...heldMenu(onHold)}
      style={[style, isSending && styles.sending]}
    />
  );
}

const styles = StyleSheet.create({ sending: { opacity: 0.6 } });
