import type { Ref } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';
import { ElasticFrame } from './ElasticFrame';
import { useElastic } from './useElastic';
import { useElasticProps } from './useElasticProps';

type ElasticScrollViewProps = ScrollViewProps & {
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

function VerticalScrollView({ shield, onRefresh, ...props }: ElasticScrollViewProps) {
  const elastic = useElastic({}, onRefresh);
  const scroll = useElasticProps(elastic, props);
  return (
    <ElasticFrame elastic={elastic} style={props.style} shield={shield}>
      <ScrollView {...scroll} />
    </ElasticFrame>
  );
}
