import { type Ref, useCallback } from 'react';
import { type ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import type { Elastic } from './useElastic';

type Props = ScrollViewProps & { ref?: Ref<ScrollView> };

/** The props of a scroll view in an `ElasticFrame`, which tells the elastic handle as well as whoever else asked. */
export function useElasticProps(elastic: Elastic, { ref, onLayout, onContentSizeChange, ...props }: Props) {
  const { ref: own } = elastic;
  const joined = useCallback(
    (view: ScrollView | null) => {
      own(view);
      return give(ref, view);
    },
    [own, ref], // another function would take the scroll view away and give it back
  );
  return {
    scrollEventThrottle: 16,
    ...props,
    ref: joined,
    overScrollMode: 'never',
    style: styles.fit,
    onLayout(event) {
      elastic.onLayout(event);
      onLayout?.(event);
    },
    onContentSizeChange(width, height) {
      elastic.onContentSizeChange(width, height);
      onContentSizeChange?.(width, height);
    },
  } satisfies Props;
}

function give(ref: Ref<ScrollView> | undefined, view: ScrollView | null) {
  if (typeof ref === 'function') return ref(view);
  if (ref) ref.current = view;
}

const styles = StyleSheet.create({ fit: { flexGrow: 1, flexShrink: 1 } });
