/*
 * Draws one message as a card with its sender, time and text, for lists that stand outside a chat.
 * The card holds no state: the list decides what is marked, which card is the last and whether an
 * action shows. Presses go straight back to the list through the callbacks it passed.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { heldMenu } from '@/platform/keys/heldMenu';
import { type ChatTone, toneInk, useChatx } from '../kit/chatx';
import { XChip } from '../kit/controls';
import { SmallHex } from '../kit/people';

type Props = {
  tone: ChatTone;
  /** Of which the initial shows. */
  letter: string;
  /** Who wrote it, and where. */
  head: string;
  when: string;
  /**
   * Up to four lines of it are shown. The offsets of mark count within this whole text.
   */
  body: string;
  /** The part that was looked for. */
  mark?: { start: number; end: number } | null;
  last?: boolean;
  /**
   * This and the two accessibility texts reach the pressable part unchanged through the rest
   * props.
   */
  onPress: () => void;
  onLongPress?: () => void;
  /**
   * Drawn as a chip below the pressable part, not inside it, so that tapping it is separate from
   * opening the message.
   */
  action?: { label: string; onPress: () => void } | null;
  accessibilityLabel: string;
  accessibilityHint: string;
};

/** A message in a list of its own, outside its chat. */
export function MessageCard({
  tone,
  letter,
  head,
  when,
  body,
  mark,
  last = false,
  action,
  onLongPress,
  ...press
}: Props) {
  const chatx = useChatx();
  const { p, quiet } = chatx;
  // The last card has no line under it. A mark splits the text in three, its end not included: "A
  // walk?" with 2 to 6 gives "A ", a tinted "walk" and "?".
  return (
    <View style={!last && [styles.ruled, { borderColor: p.hair.soft }]}>
      <Press accessibilityRole="button" {...press} {...heldMenu(onLongPress)} style={styles.card}>
        <View style={styles.head}>
          <SmallHex tone={tone} letter={letter} />
          <DText s="last" weight="500" color={toneInk(tone, chatx).name} numberOfLines={1} style={styles.who}>
            {head}
          </DText>
          <DText s="small" color={quiet} style={styles.when}>
            {when}
          </DText>
        </View>
        <DText s="bubble" numberOfLines={4} style={styles.body}>
          {mark ? (
            <>
              {body.slice(0, mark.start)}
              <DText s="bubble" style={{ backgroundColor: p.accentA(0.3) }}>
                {body.slice(mark.start, mark.end)}
              </DText>
              {body.slice(mark.end)}
            </>
          ) : (
            body
          )}
        </DText>
      </Press>
      {action && (
        <View style={styles.action}>
          <XChip picked label={action.label} onPress={action.onPress} />
        </View>
      )}
    </View>
  );
}

/** A remark under a list. */
export function FootNote({ children }: { children: ReactNode }) {
  const { quiet } = useChatx();
  return (
    <DText s="chip" color={quiet} style={styles.foot}>
      {children}
    </DText>
  );
}

const styles = StyleSheet.create({
  ruled: { borderBottomWidth: 1 },
  card: { paddingVertical: space.g14, paddingHorizontal: space.g16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  who: { flex: 1, minWidth: 0 },
  when: { fontVariant: ['tabular-nums'] },
  body: { marginTop: space.g6 },
  action: { flexDirection: 'row', paddingHorizontal: space.g16, paddingBottom: space.g14 },
  foot: { marginTop: space.g10, textAlign: 'center' },
});
