import { FlashList } from '@shopify/flash-list';
import { type ReactElement, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFreshIds } from '@/design/motion';
import { ElasticScrollView } from '@/design/scroll/ElasticScrollView';
import { space } from '@/design/tokens/dev2Scales';
import { useArrowKeys } from '@/platform/keys/arrowKeys';
import type { Line } from '../lines/threadLines';
import type { useThreadScroll } from '../scroll/useThreadScroll';
import { ChatContext, type ChatContextValue, type ChatMarks, MarksContext } from './ChatContext';
import { MessageItem } from './MessageItem';
import { PendingItem } from './PendingItem';

type Props = {
  lines: readonly Line[];
  scroll: Pick<ReturnType<typeof useThreadScroll>, 'props' | 'isPlaced'>;
  /** Stands over the first line. */
  status: ReactElement;
  chat: ChatContextValue;
  marks: Omit<ChatMarks, 'fresh' | 'arrived'>;
};

/** The lines of a chat. It is first drawn with the first of them, for what comes later moves in. */
export function ThreadList({ lines, scroll, status, chat, marks }: Props) {
  const fresh = useFreshIds(lines.map(({ key }) => key));
  const [arrived] = useState(() => new Set<string>());
  const [opensEmpty] = useState(lines.length === 0);
  return (
    <ChatContext value={chat}>
      <MarksContext value={{ ...marks, fresh, arrived }}>
        <View {...useArrowKeys()} style={styles.list}>
          <FlashList
            {...scroll.props}
            data={lines}
            keyExtractor={({ key }) => key}
            getItemType={({ row }) => row.kind}
            renderItem={Row}
            renderScrollComponent={ElasticScrollView}
            ListHeaderComponent={status}
            style={scroll.isPlaced || opensEmpty ? undefined : styles.unseen}
            contentContainerStyle={styles.content}
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={false}
          />
        </View>
      </MarksContext>
    </ChatContext>
  );
}

/** The list draws other lines with the same components, so each line keeps its state by its key. */
const Row = ({ item }: { item: Line }) =>
  'message' in item ? <MessageItem key={item.key} line={item} /> : <PendingItem key={item.key} line={item} />;

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { paddingBottom: space.g14 },
  unseen: { opacity: 0 },
});
