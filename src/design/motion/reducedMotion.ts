import { AccessibilityInfo } from 'react-native';
import { useReducedMotion as reducedAtStart } from 'react-native-reanimated'; // a constant; not a hook in spite of its name
import { createStore, useStore } from '@/store';

const reduced = createStore(false);
let isFollowed = false;

/** Whether the user asked for less motion. From the first question on it follows the phone's setting. */
function followed() {
  if (!isFollowed) {
    isFollowed = true;
    reduced.set(reducedAtStart());
    AccessibilityInfo.addEventListener('reduceMotionChanged', reduced.set);
    AccessibilityInfo.isReduceMotionEnabled().then(reduced.set, () => {}); // a phone that can't say changes nothing
  }
  return reduced;
}

export function prefersReducedMotion(): boolean {
  return followed().get();
}

/** The same, for a component that draws anew when the setting changes. */
export function useReduceMotion(): boolean {
  return useStore(followed());
}

/** What the classic design calls it. */
export const useStill = useReduceMotion;
