import type { Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { KeyboardScrollView } from '@/platform/keys/keyboard';
import { ElasticFrame } from './ElasticFrame';
import { useElastic } from './useElastic';
import { useElasticProps } from './useElasticProps';

/** What stays free between the focused field and the keyboard, unless a form says otherwise. */
const KEYBOARD_GAP = space[9];

type Props = ScrollViewProps & {
  ref?: Ref<ScrollView>;
  shield?: boolean;
  /** What stays in sight below the focused field, in dp: as much as leads to the button that sends. */
  gap?: number;
};

/** An elastic scroll view for forms: the focused field stays clear of the keyboard. */
export function FormScroll({ shield, gap = KEYBOARD_GAP, ...props }: Props) {
  const elastic = useElastic();
  const scroll = useElasticProps(elastic, props);
  return (
    <ElasticFrame elastic={elastic} style={props.style} shield={shield}>
      <KeyboardScrollView keyboardShouldPersistTaps="handled" {...scroll} gap={gap} />
    </ElasticFrame>
  );
}
