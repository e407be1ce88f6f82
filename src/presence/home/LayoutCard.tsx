/*
 * Draws one home layout as a radio card, with a sketch above and its name and a ring below. Being
 * chosen decides the border and a single ink colour, which the sketch and the ring share. Both
 * sketches are made of faint shapes spread over a box of fixed height, so they take the same room
 * side by side. The card keeps no state and hands a press to its parent.
 */
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { HexFill } from '@/design/shapes/HexFill';
import { hexHeight } from '@/design/shapes/hexagon';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { radioState } from '@/ui/dev2/settings/radioState';
import type { HomePrefs } from './kit/homePrefs';

/**
 * The second line is also read aloud, in lower case after the title: "Circle first: people, then
 * chats".
 */
const WORDS = {
  circle: { title: 'Circle first', sub: 'People, then chats' },
  chat: { title: 'Chat first', sub: 'Chats, then people' },
};

type Props = { layout: HomePrefs['layout']; isChosen: boolean; onPress: () => void };

/** One way to arrange the home tab, with a sketch of it. */
export function LayoutCard({ layout, isChosen, onPress }: Props) {
  const { accent, muted, raised, hair } = useDev2();
  const { title, sub } = WORDS[layout];
  const ink = isChosen ? accent.base : muted;
  // Border and padding add up to the same width: 2 + cardPad when chosen, 1 + cardPad + 1 when
  // not. The edge has to come last in the style array, or the padding of the card would override
  // the one set here.
  const edge = isChosen
    ? { borderWidth: 2, borderColor: accent.base }
    : { borderWidth: 1, borderColor: hair.strong, padding: space.cardPad + 1 }; // what is inside stands still
  // The sketch and the ring are hidden from screen readers, because the label and the radio state
  // already tell what they show.
  return (
    <Press
      accessibilityLabel={`${title}: ${sub.toLowerCase()}`}
      {...radioState(isChosen)}
      onPress={onPress}
      style={[styles.card, { backgroundColor: raised }, edge]}
    >
      <View aria-hidden style={styles.sketch}>
        {layout === 'circle' ? <CircleSketch ink={ink} /> : <ChatSketch ink={ink} />}
      </View>
      <View style={styles.foot}>
        <View style={styles.words}>
          <DText s="row.strong">{title}</DText>
          <DText s="small" color={muted}>
            {sub}
          </DText>
        </View>
        <View aria-hidden style={[styles.ring, { borderColor: ink }]}>
          {isChosen && <View style={[styles.dot, { backgroundColor: accent.base }]} />}
        </View>
      </View>
    </Press>
  );
}

/**
 * The heights 44, 8, 24 and 14 make 90 of the 120 in the sketch's box. The remaining 30 are shared
 * over three gaps, 10 each. The fragment keeps the pieces direct children of that box; a wrapping
 * view would end the spacing.
 */
function CircleSketch({ ink }: { ink: string }) {
  return (
    <>
      <Bar ink={ink} height={44} />
      <Bar ink={ink} height={8} width="60%" />
      <View style={styles.row}>
        {['left', 'middle', 'right'].map((tile) => (
          <View key={tile} style={styles.tile}>
            <Bar ink={ink} height={24} />
          </View>
        ))}
      </View>
      <Bar ink={ink} height={14} />
    </>
  );
}

/**
 * The height of a hexagon follows from its width of 16 and is given to both the box and the fill,
 * so they match. The four hexagons have an opacity of their own, as they are not bars.
 */
function ChatSketch({ ink }: { ink: string }) {
  return (
    <>
      <View style={[styles.row, styles.people]}>
        {[1, 2, 3, 4].map((person) => (
          <View key={person} style={{ width: 16, height: hexHeight(16) }}>
            <HexFill width={16} height={hexHeight(16)} ground={ink} />
          </View>
        ))}
      </View>
      <Bar ink={ink} height={14} />
      <Bar ink={ink} height={14} />
      <Bar ink={ink} height={14} />
      <Bar ink={ink} height={14} width="70%" />
    </>
  );
}

/**
 * A width in per cent refers to the parent, so a bar in a tile fills that tile and not the whole
 * sketch.
 */
const Bar = ({ ink, height, width = '100%' }: { ink: string; height: number; width?: DimensionValue }) => (
  <View style={[styles.bar, { height, width, backgroundColor: ink }]} />
);

/**
 * Flex 1 gives cards in one row equal widths, and a minWidth of 0 lets them get narrower than
 * their text. The radii of the ring and the dot are half their sides, which makes them round.
 */
const styles = StyleSheet.create({
  card: { flex: 1, minWidth: 0, gap: space.g12, padding: space.cardPad, borderRadius: radius.lg },
  sketch: { height: 120, justifyContent: 'space-between' },
  bar: { borderRadius: radius.xs, opacity: 0.3 },
  row: { flexDirection: 'row', gap: space.g6 },
  tile: { flex: 1 },
  people: { opacity: 0.45 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: space.g8 },
  words: { flex: 1, minWidth: 0 },
  ring: { width: 20, height: 20, alignItems: 'center', justifyContent: 'center', borderWidth: 1.5, borderRadius: 10 },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
