import type { Ref } from 'react';
import { type ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { KeyboardScrollView } from '@/platform/keyboard';
import { ElasticFrame } from './ElasticFrame';
import { useElastic } from './useElastic';
import { useJoinedRef } from './useJoinedRef';

/** What stays free between the focused field and the keyboard. */
export const KEYBOARD_GAP = space[9];

export type FormScrollProps = ScrollViewProps & { ref?: Ref<ScrollView>; shield?: boolean };

/** An elastic scroll view for forms: the focused field stays clear of the keyboard. */
export function FormScroll({
  ref,
  style,
  shield,
  onLayout,
  onContentSizeChange,
  keyboardShouldPersistTaps = 'handled',
  ...rest
}: FormScrollProps) {
  const elastic = useElastic();
  const joined = useJoinedRef(elastic, ref);
  return (
    <ElasticFrame elastic={elastic} style={style} shield={shield}>
      <KeyboardScrollView
        scrollEventThrottle={16}
        {...rest}
        ref={joined}
        gap={KEYBOARD_GAP}
        keyboardShouldPersistTaps={keyboardShouldPersistTaps}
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
