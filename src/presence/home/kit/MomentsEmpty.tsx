/*
 * Draws a dashed card with a title and a line below it, a camera disc and a plus button, for when
 * there are no moments to show. Only the plus button calls back to the caller, and the disc is
 * mere decoration.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { DashedRow } from '@/ui/dev2/cards';
import { IconCamera, IconPlus } from '@/ui/dev2/icons';
import { Disc } from './PromoCard';
import { RoundIcon } from './RoundIcon';

type Props = { title: string; sub: string; onShare: () => void };

/** Stands where moments will be, and fills a room that is as high as they are. */
export function MomentsEmpty({ title, sub, onShare }: Props) {
  const { accent, muted } = useDev2();
  // The words come first in the tree and the marks second, an order the reversed column turns
  // round on screen. Swapping them here would change both what is seen and what is read first.
  return (
    <DashedRow accent style={styles.card}>
      <View style={styles.words}>
        <DText s="row.strong">{title}</DText>
        <DText s="meta" color={muted}>
          {sub}
        </DText>
      </View>
      <View style={styles.marks}>
        <Disc size={44} colour={accent.wash}>
          <IconCamera color={accent.text} />
        </Disc>
        <RoundIcon label="Share a moment" icon={IconPlus} filled onPress={onShare} />
      </View>
    </DashedRow>
  );
}

/**
 * The marks grow to fill the spare height, which keeps the words at the bottom edge however high
 * the card becomes.
 */
const styles = StyleSheet.create({
  // The words are read out first, and stand below.
  card: { flexGrow: 1, flexDirection: 'column-reverse', alignItems: 'stretch', borderWidth: 1.5 },
  words: { gap: space.g2 },
  marks: { flexGrow: 1, flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between' },
});
