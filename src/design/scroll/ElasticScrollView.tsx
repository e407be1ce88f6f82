import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { ElasticFrame } from './ElasticFrame';
import { useElastic } from './useElastic';
import { useJoinedRef } from './useJoinedRef';

export type ElasticScrollViewProps = ScrollViewProps & {
  ref?: Ref<ScrollView>;
  /** Hides what has scrolled under the status bar. */
  shield?: boolean;
  /** Called when its top is pulled and let go. The line stays until the promise, if there is one, has settled. */
  onRefresh?: () => unknown;
};

/** A scroll view that stretches past its ends. A horizontal one is plain. */
export function ElasticScrollView({ shield, onRefresh, ...props }: ElasticScrollViewProps) {
  if (props.horizontal) return <ScrollView {...props} />;
  return <VerticalScrollView shield={shield} onRefresh={onRefresh} {...props} />;
}

function VerticalScrollView({
  ref,
  style,
  shield,
  onRefresh,
  onLayout,
  onContentSizeChange,
  ...rest
}: ElasticScrollViewProps) {
  const elastic = useElastic({}, onRefresh);
  const joined = useJoinedRef(elastic, ref);
  return (
    <ElasticFrame elastic={elastic} style={style} shield={shield}>
      <ScrollView
        scrollEventThrottle={16}
        {...rest}
        ref={joined}
        overScrollMode="never"
        style={styles.fit}
        onLayout={(event) => {
          elastic.onLayout(event);
          onLayout?.(event);
        }}
        onContentSizeChange={(width, height) => {
          elastic.onContentSizeChange(width, height);
          onContentSizeChange?.(width, height);
        }}
      />
    </ElasticFrame>
  );
}

const styles = StyleSheet.create({ fit: { flexGrow: 1, flexShrink: 1 } });
