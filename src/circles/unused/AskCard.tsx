/*
 * Draws one person's request as a card: a head with the face and the kind of request, then the
 * title, the body and whatever the caller hands in as children. It keeps no state and handles no
 * presses, so answering belongs to those children. `mine` switches the whole look, from the raised
 * card with gold accents to a quiet one with a faint icon.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ToneKey } from '@/backend/models/tone';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { PersonHex } from '@/ui/classic/PersonHex';
import { Card } from '@/ui/classic/surfaces';
import { Kicker } from '@/ui/classic/titles';
import { type Icon, lineIcon } from '@/ui/icon';
import { waves } from '@/ui/shapes';

const IconSignal = lineIcon(waves, { size: 14, strokeWidth: 1.7 });

type Props = {
  kind: string;
  icon?: Icon;
  title: string;
  body: string;
  /**
   * Spread into PersonHex as it is, so its keys have to be props of that component.
   */
  face: { userId?: string; letter: string; tone: ToneKey };
  /** The user has asked this themselves. */
  mine?: boolean;
  /** What is read out in place of the kicker and the title. */
  label?: string;
  /** What can be done about it. */
  children?: ReactNode;
};

/** Somebody who asks for something, in the classic look. */
export function AskCard({ kind, icon: Glyph = IconSignal, title, body, face, mine = false, label, children }: Props) {
  const { c } = useTheme();
  // The head is one element to a screen reader, so face and icon are not met one by one. With kind
  // "Couples room" and title "Noor wants to be your partner", it reads "Couples room. Noor wants
  // to be your partner".
  return (
    <Card hero={!mine}>
      <View accessible role="group" accessibilityLabel={label ?? `${kind}. ${title}`} style={styles.head}>
        <PersonHex size={40} {...face} />
        <View style={styles.kind}>
          <Glyph size={14} color={c[mine ? 'text.faint' : 'gold.text']} />
          <Kicker accent={!mine} style={styles.words}>
            {kind}
          </Kicker>
        </View>
      </View>
      <Text variant="display.3" numberOfLines={3}>
        {title}
      </Text>
      <Text variant="body.sm" color={c['text.body']}>
        {body}
      </Text>
      {children}
    </Card>
  );
}

/**
 * `kind` takes the width the face leaves and `words` may shrink in it, so a long kind doesn't push
 * past the card's edge.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  kind: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  words: { flexShrink: 1 },
});
