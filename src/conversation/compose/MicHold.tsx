/*
 * A microphone button that hands the touch on it to a recording: coming down presses, moving
 * slides, and lifting or losing the touch lifts. The recording answers with an offset, and the
 * content is drawn shifted by it while the button's own box stays put. Keys and screen readers go
 * through heldControl, which gets pressLocked in place of press.
 */
import { type ReactNode, useState } from 'react';
import { type GestureResponderHandlers, type Insets, StyleSheet, View } from 'react-native';
import { heldControl } from '@/platform/keys/heldControl';
import { useStore } from '@/store';
import { useSettled } from '@/ui/useSettled';
import type { Recording } from './recording';

type Props = { recording: Recording; hitSlop?: Insets | number; children: ReactNode };

/** Records while a finger holds it. What it shows goes along with the finger. */
export function MicHold({ recording, hitSlop, children }: Props) {
  // Made once and kept, because a move can change the offset and render again, and handlers made
  // anew would forget where the finger came down.
  const [touches] = useState(() => touchesOf(recording));
  const { dx, dy } = useStore(recording.offset);
  const isSettled = useSettled(); // it stands where "Send" did
  const held = heldControl('Start recording', recording.pressLocked);
  return (
    <View
      {...held}
      {...touches}
      style={[held.style, !isSettled && styles.settling]}
      hitSlop={hitSlop}
      accessibilityLabel="Record a voice note"
      accessibilityHint="Hold to record, let go to send. With a screen reader, double tap to start, then choose Send or Cancel."
    >
      <View style={{ transform: [{ translateX: dx }, { translateY: dy }] }}>{children}</View>
    </View>
  );
}

/** Follows the finger that came down here, whatever other fingers do, and lets no list have it. */
function touchesOf(recording: Recording): GestureResponderHandlers {
  let down = { pageX: 0, pageY: 0, identifier: '' };
  return {
    onStartShouldSetResponder: () => true,
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent }) {
      down = nativeEvent;
      recording.press();
      return true;
    },
    onResponderMove({ nativeEvent: { pageX, pageY, identifier } }) {
      // Distances count from where the finger came down: from x 300 to x 189 is a dx of -111.
      if (identifier === down.identifier) recording.slide(pageX - down.pageX, pageY - down.pageY);
    },
    onResponderRelease: recording.lift,
    onResponderTerminate: recording.lift,
  };
}

const styles = StyleSheet.create({ settling: { pointerEvents: 'none' } });
