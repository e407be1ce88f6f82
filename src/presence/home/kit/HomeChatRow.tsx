/*
 * Draws one pressable chat: avatar, name and time above, last message and unread count below. It
 * holds no state and formats nothing but the spoken label; preview and time arrive as finished
 * text. An unread count above zero changes two things at once, the colour of the time and the
 * presence of the badge.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Badge } from '@/ui/dev2/Badge';

type Props = {
  avatar: ReactNode;
  name: string;
  last: string;
  /**
   * Null when there is no time to show; the name then takes the full line.
   */
  time: string | null;
  unread: number;
  onPress: () => void;
};

/** A chat, with what was said last in it. */
export function HomeChatRow({ avatar, name, last, time, unread, onPress }: Props) {
  const { accent, muted } = useDev2();
  const isUnread = unread > 0;
  // The row is read out as one sentence. Missing parts are filtered away first, so no stray commas
  // are left: "Ana", "See you", null and 2 become "Ana, See you, 2 unread".
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={[name, last, time, isUnread && `${unread} unread`].filter(Boolean).join(', ')}
      onPress={onPress}
      style={styles.row}
    >
      <View style={styles.avatar}>{avatar}</View>
      <View style={styles.words}>
        <View style={styles.line}>
          <DText s="row.strong" numberOfLines={1} style={styles.fill}>
            {name}
          </DText>
          {time && (
            <DText s="small" color={isUnread ? accent.text : muted} tabular>
              {time}
            </DText>
          )}
        </View>
        <View style={styles.line}>
          <DText s="last" color={muted} numberOfLines={1} style={styles.fill}>
            {last}
          </DText>
          {isUnread && <Badge count={unread} large />}
        </View>
      </View>
    </Press>
  );
}

/**
 * Both lines are at least 20 high, so a row without time or badge keeps its height. The avatar box
 * is fixed at 48, which lines up the names whatever is drawn inside.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    paddingVertical: space.g12,
    paddingHorizontal: space.g16,
  },
  avatar: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.g8, minHeight: 20 },
  fill: { flex: 1, minWidth: 0 },
});
