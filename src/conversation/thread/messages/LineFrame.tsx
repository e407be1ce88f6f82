/*
 * Lays out a line in one of two ways. The user's own lines, and those without a sender, are a
 * plain column, on the right if they are the user's. Others are a row with the sender's face, or a
 * gap as wide, beside a column of name and content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MessageIn } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { toneName } from '@/design/tokens/dev2People';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { RowSender } from './rowPeople';
import { SenderHex } from './SenderHex';

type Props = {
  mine: boolean;
  sender?: RowSender;
  /** Whether their face and name show, as on the first line of a run. */
  showSender: boolean;
  fresh: boolean;
  children: ReactNode;
};

/** Places what a line shows at its sender's side, and beside their face if it has one. */
export function LineFrame({ mine, sender, showSender, fresh, children }: Props) {
  const p = useDev2();
  // `mine` wins: a sender given along with it is not shown.
  if (mine || !sender) {
    return (
      <MessageIn fresh={fresh} mine={mine} style={[styles.column, mine && styles.right]}>
        {children}
      </MessageIn>
    );
  }
  // The full name goes to `SenderHex` as its `letter`, and also stands above the content.
  const { name, tone, userId, onOpen } = sender;
  return (
    <MessageIn fresh={fresh} style={styles.row}>
      {showSender ? (
        <SenderHex letter={name} tone={tone} userId={userId} onPress={onOpen?.open} label={onOpen?.label} />
      ) : (
        <View style={styles.noFace} />
      )}
      <View style={[styles.column, styles.beside]}>
        {showSender && (
          <DText aria-hidden s="small" weight="500" color={toneName(tone, p)} numberOfLines={1} style={styles.name}>
            {name}
          </DText>
        )}
        {children}
      </View>
    </MessageIn>
  );
}

/**
 * `noFace` is as wide as the face in `SenderHex`, 32, so later lines of a run stay aligned with
 * the first. Change both together.
 */
const styles = StyleSheet.create({
  column: { alignItems: 'flex-start' },
  right: { alignItems: 'flex-end' },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g10 },
  noFace: { width: 32 },
  beside: { flexShrink: 1, minWidth: 0 },
  name: { marginLeft: space.g4, marginBottom: space.g4 },
});
