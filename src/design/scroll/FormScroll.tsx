import type { Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { KeyboardScrollView } from '@/platform/keyboard';
import { ElasticFrame } from './ElasticFrame';
import { useElastic } from './useElastic';
import { useElasticProps } from './useElasticProps';

/** What stays free between the focused field and the keyboard. */
const KEYBOARD_GAP = space[9];

type Props = ScrollViewProps & { ref?: Ref<ScrollView>; shield?: boolean };

/** An elastic scroll view for forms: the focused field stays clear of the keyboard. */
export function FormScroll({ shield, ...props }: Props) {
  const elastic = useElastic();
  const scroll = useElasticProps(elastic, props);
  return (
    <ElasticFrame elastic={elastic} style={props.style} shield={shield}>
      <KeyboardScrollView keyboardShouldPersistTaps="handled" {...scroll} gap={KEYBOARD_GAP} />
    </ElasticFrame>
  );
}
