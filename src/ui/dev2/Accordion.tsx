/*
 * Shows a list of titles whose bodies unfold beneath them. The list holds which row is open and
 * hands each row its state and a press handler; the rows keep no open state of their own. Opening
 * one therefore closes the other, and pressing the open one closes it.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { Enter, useTurn } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { IconChevron } from './icons';
import { ListGroup } from './ListGroup';

/** No two titles are the same. */
type Item = { title: string; body: ReactNode };

/** Rows that open one at a time. */
export function Accordion({ items }: { items: readonly Item[] }) {
  // The position of the open row, or null when all are closed. It is tied to the position and not
  // to the title, so if the items change order, the row now at that position is the open one.
  const [open, setOpen] = useState<number | null>(null);
  return (
    <ListGroup plain>
      {items.map((item, i) => (
        <AccordionRow key={item.title} {...item} isOpen={i === open} onPress={() => setOpen(i === open ? null : i)} />
      ))}
    </ListGroup>
  );
}

function AccordionRow({ title, body, isOpen, onPress }: Item & { isOpen: boolean; onPress: () => void }) {
  const palette = useDev2();
  const turn = useTurn(isOpen);
  // Turns the chevron in step with the motion value: 0 is 0 degrees, 0.5 is 45 and 1 is 90.
  const turning = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get() * 90}deg` }] }));
  // The body is mounted just while the row is open. `Enter` thus starts anew at each opening, and
  // state kept inside a body is lost on closing.
  return (
    <View>
      <Pressable accessibilityRole="button" aria-expanded={isOpen} onPress={onPress} style={styles.header}>
        <DText s="row.strong" style={styles.title}>
          {title}
        </DText>
        <Animated.View style={turning}>
          <IconChevron size={16} color={palette.faint} />
        </Animated.View>
      </Pressable>
      {isOpen && <Enter style={styles.body}>{body}</Enter>}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    paddingVertical: space.g14,
    paddingHorizontal: space.g16,
  },
  title: { flex: 1, minWidth: 0 },
  body: { paddingHorizontal: space.g16, paddingBottom: space.g14 },
});
