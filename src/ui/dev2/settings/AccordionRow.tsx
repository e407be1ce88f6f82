/*
 * Shows a title that can be tapped and, while `open`, the paragraphs under it. It keeps no state:
 * a tap only calls `onToggle`, and the row changes when the parent passes another `open`. The
 * parent can therefore decide whether several rows may be open together. While closed, the
 * paragraphs are not rendered at all.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { IconChevron } from '../icons';

type Props = {
  title: string;
  open: boolean;
  onToggle: () => void;
  /** Its paragraphs. */
  body: readonly string[];
};

/** A title that opens onto its text. */
export function AccordionRow({ title, open, onToggle, body }: Props) {
  const palette = useDev2();
  return (
    <View>
      <Press
        onPress={onToggle}
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-expanded={open}
        style={styles.head}
      >
        <DText weight={open ? '600' : '400'} style={styles.title}>
          {title}
        </DText>
        <View style={open && styles.turned}>
          <IconChevron size={16} strokeWidth={1.7} color={open ? palette.accent.text : palette.faint} />
        </View>
      </Press>
      {open && (
        <View style={styles.body}>
          {body.map((paragraph, i) => (
            <DText key={i} s="body.sm" color={palette.body}>
              {paragraph}
            </DText>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The body moves up by 6 into the 16 of padding below the title, which leaves 10 between them.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  title: { flex: 1, minWidth: 0, lineHeight: 20 },
  turned: { transform: [{ rotate: '90deg' }] },
  body: { marginTop: -6, paddingHorizontal: 16, paddingBottom: 16, gap: 8 },
});
