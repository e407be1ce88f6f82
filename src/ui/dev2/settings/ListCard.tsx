/*
 * Lists short texts in a card under a heading, each with a coloured dot before it. `tone` decides
 * two things at once: 'warn' gives the card its warning look and the dots the warning colour,
 * 'calm' leaves the card plain and the dots in the success colour.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { FirstLine } from '@/design/type/FirstLine';
import { Card } from './surfaces';
import { Kicker } from './texts';

type Props = { title: string; items: readonly string[]; tone?: 'calm' | 'warn' };

/** A few things to know, such as what stays and what goes. */
export function ListCard({ title, items, tone = 'calm' }: Props) {
  const { success, warning, body } = useDev2();
  return (
    <Card warn={tone === 'warn'} gap={0}>
      <Kicker>{title}</Kicker>
      <View style={styles.items}>
        {items.map((item, i) => (
          <View key={i} style={styles.item}>
            <FirstLine lineHeight={LINE}>
              <View style={[styles.dot, { backgroundColor: tone === 'warn' ? warning : success }]} />
            </FirstLine>
            <DText s="body.sm" color={body} style={styles.text}>
              {item}
            </DText>
          </View>
        ))}
      </View>
    </Card>
  );
}

/**
 * Shared by `FirstLine` and the text style, so that the dot stays level with the first line of an
 * item that wraps. Change it here and not in one of them.
 */
const LINE = 21;

const styles = StyleSheet.create({
  items: { marginTop: 10, gap: 8 },
  item: { flexDirection: 'row', gap: 10 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  text: { flex: 1, minWidth: 0, fontSize: 13.5, lineHeight: LINE },
});
