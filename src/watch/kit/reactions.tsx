/*
 * Covers both ends of a reaction: a row of emoji to pick from, and a layer in which reactions rise
 * over the film. The row only reports which emoji was pressed; giving it an id and a place and
 * adding it to the layer's list is up to the caller. Emoji ignore the system's font scaling, since
 * their size and line height are fixed.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { Rise } from '@/design/motion/Rise';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_COUPLES } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { edged } from '@/ui/dev2/buttonLook';
import type { FloatingReaction } from '../room/watchRoom';

/**
 * `partnerInitial` marks a reaction that isn't mine and carries no `who`. Only null and undefined
 * fall back to it; an empty `who` stays empty. Each item's `id` is its key, so it must be unique
 * and stay the same while the reaction rises.
 */
type LayerProps = { items: readonly FloatingReaction[]; partnerInitial: string };

/** Reactions that rise over a film, each once. Whoever holds the list takes out those that have risen. */
export const ReactionLayer = ({ items, partnerInitial }: LayerProps) =>
  items.map(({ id, e, left, mine, who }) => (
    <Rise key={id} left={left}>
      <DText allowFontScaling={false} style={styles.risen}>
        {e}
      </DText>
      {!mine && (
        <DText s="micro" allowFontScaling={false} color={DEV2_COUPLES.videoText} style={styles.who}>
          {who ?? partnerInitial}
        </DText>
      )}
    </Rise>
  ));

type RowProps<Emoji extends string> = { items: readonly Emoji[]; onPick: (emoji: Emoji) => void };

/**
 * The emoji themselves are the keys, so `items` must not repeat one. Through the type parameter
 * `onPick` receives the same union that `items` holds.
 */
export function ReactionRow<Emoji extends string>({ items, onPick }: RowProps<Emoji>) {
  const { raised, hair } = useDev2();
  return (
    <View style={styles.row}>
      {items.map((emoji) => (
        <Press
          key={emoji}
          accessibilityRole="button"
          accessibilityLabel={`React ${emoji}`}
          onPress={() => onPick(emoji)}
          style={[styles.reaction, edged(raised, hair.base)]}
        >
          <DText allowFontScaling={false} style={styles.emoji}>
            {emoji}
          </DText>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  risen: { fontSize: 34, lineHeight: 42 },
  who: { textAlign: 'center' },
  row: { flexDirection: 'row', gap: space.g6 },
  reaction: {
    flex: 1,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
  emoji: { fontSize: 24, lineHeight: 30 },
});
