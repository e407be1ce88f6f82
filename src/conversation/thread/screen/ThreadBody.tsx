import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import type { ThreadState } from '@/rooms/thread/threadState';
import { TopFade } from '@/design/scroll/TopFade';
import { useNear } from '@/ui/useNear';
import { JumpToLatest } from '../../base/JumpToLatest';
import type { Line } from '../lines/threadLines';
import type { useThreadScroll } from '../scroll/useThreadScroll';
import type { ChatContextValue, ChatMarks } from './ChatContext';
import { ListStatus } from './ListStatus';
import { ThreadList } from './ThreadList';

type Props = {
  thread: ThreadState;
  /** Null until they can be drawn. */
  lines: readonly Line[] | null;
  isMember: boolean;
  scroll: ReturnType<typeof useThreadScroll>;
  chat: ChatContextValue;
  marks: Pick<ChatMarks, 'starred' | 'reactions' | 'photos'>;
  /** Floats over the lines. */
  children: ReactNode;
};

const NEAR = ['chat-info/[id]', 'viewer'];

/** The lines of a chat, or what there is to say while it has none. */
export function ThreadBody({ thread, lines, isMember, scroll, chat, marks, children }: Props) {
  const { messages, outbox, loading, loadingOlder, error } = thread;
  const [hasOpened, setOpened] = useState(false); // until its list stands in place, what was there before it stays
  if (scroll.isPlaced && !hasOpened) setOpened(true);
  useNear(NEAR, hasOpened);
  const isWaiting = lines === null || (loading && messages.length === 0);
  const isEmpty = !isWaiting && !error && messages.length === 0 && outbox.length === 0;
  const status = (
    <ListStatus
      lines={[
        loadingOlder && 'Loading earlier messages…',
        (loading || lines === null) && 'Loading…',
        error,
        isEmpty && isMember && 'No messages yet. Say hello.',
      ]}
      isWaiting={isWaiting && !error}
    />
  );
  return (
    <View style={styles.body}>
      {!isWaiting && !hasOpened && lines.length > 0 && (
        <View aria-hidden style={StyleSheet.absoluteFill}>
          <ListStatus lines={['Loading…']} isWaiting />
        </View>
      )}
      {isWaiting ? (
        status
      ) : (
        <ThreadList
          lines={lines}
          scroll={scroll}
          status={status}
          chat={chat}
          marks={{ ...marks, divider: scroll.away.divider, flash: scroll.flashed }}
        />
      )}
      <TopFade height={space.g14} />
      {scroll.away.isAway && (
        <View style={styles.latest}>
          <JumpToLatest count={scroll.away.unseen} onPress={scroll.toLatest} />
        </View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1 },
  latest: { position: 'absolute', right: space.gutter, bottom: space.g12 },
});
