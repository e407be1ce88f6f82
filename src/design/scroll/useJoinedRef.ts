import { type Ref, type RefCallback, useCallback } from 'react';
import type { ScrollView } from 'react-native';
import type { Elastic } from './useElastic';

/** One reference that gives the scroll view both to its elastic handle and to whoever else asked for it. */
export function useJoinedRef({ ref: own }: Elastic, ref?: Ref<ScrollView>): RefCallback<ScrollView> {
  return useCallback(
    (view) => {
      own(view);
      return give(ref, view);
    },
    [own, ref], // another function would take the scroll view away and give it back
  );
}

function give(ref: Ref<ScrollView> | undefined, view: ScrollView | null) {
  if (typeof ref === 'function') return ref(view);
  if (ref) ref.current = view;
}
