import { Pressable, StyleSheet, View } from 'react-native';
import { heldMenu } from '@/platform/keys/heldMenu';
import { Bubble } from '../../kinds/Bubble';
import type { PendingLine } from '../lines/threadLines';
import { PhotoRow } from '../messages/PhotoRow';
import { VoiceRow } from '../messages/VoiceRow';
import { WordsBubble } from '../messages/WordsBubble';
import { useArrivalOnce, useChat } from './ChatContext';
import { LineShell } from './LineShell';

/** A line that hasn't reached the backend. A press on one that failed tries again, and a hold takes it away. */
export function PendingItem({ line }: { line: PendingLine }) {
  return (
    <LineShell first={line.first} day={line.day}>
      <Content line={line} fresh={useArrivalOnce(line.key)} />
    </LineShell>
  );
}

function Content({ line: { item, row, first }, fresh }: { line: PendingLine; fresh: boolean }) {
  const { roomId, invert, onRetry, onDiscard } = useChat();
  const hasFailed = item.state === 'failed';
  const retry = hasFailed ? () => onRetry(item.localId) : undefined;
  const discard = hasFailed ? () => onDiscard(item.localId) : undefined;
  const common = { mine: true, fresh, onHold: discard };
  switch (row.kind) {
    case 'sent':
      return <WordsBubble {...common} {...row} onRetry={retry} />;
    case 'photo':
      return <PhotoRow {...common} {...row} messageId={item.localId} onOpen={retry} />;
    case 'voice':
      return (
        <Pressable
          role="button"
          disabled={!hasFailed}
          accessibilityLabel={hasFailed ? 'Voice message not sent. Tap to try again' : 'Voice message sending'}
          onPress={retry}
          {...heldMenu(discard, 'Remove')}
        >
          {/* Its own controls would take the press. */}
          <View aria-hidden={hasFailed} style={hasFailed && styles.still}>
            <VoiceRow {...common} {...row} roomId={roomId} messageId={item.localId} />
          </View>
        </Pressable>
      );
    default:
      return <Bubble m={row} invert={invert} first={first} onRetry={retry} onHold={discard} />;
  }
}

const styles = StyleSheet.create({ still: { pointerEvents: 'none' } });
