/*
 * Draws a dashed pill, centred in its parent, around one muted line of text, with a small face in
 * front when a person is given. The face's fields go straight to the hexagon as props, and the
 * pill's border colour comes from the current palette.
 */
import { StyleSheet, View } from 'react-native';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { Face } from './person';

type Props = { text: string; person?: Face };

/** Something that happened in a chat, beside whoever did it. */
export function SystemLine({ text, person }: Props) {
  const p = useDev2();
  return (
    <View accessible style={[styles.pill, person && styles.withFace, { borderColor: p.hair.dash }]}>
      {person && <Hex size={20} height={23} letterSize={8} {...person} />}
      <DText s="meta" color={p.muted} style={styles.text}>
        {text}
      </DText>
    </View>
  );
}

/**
 * The text has to shrink, or a long line beside a face would run past the pill's full-width limit
 * instead of wrapping.
 */
const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 6,
    maxWidth: '100%',
    minHeight: 32,
    paddingVertical: 4,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.md, // half the height of a single line
  },
  withFace: { paddingLeft: 6 },
  text: { flexShrink: 1 },
});
