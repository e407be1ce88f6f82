/*
 * Draws one pressable pill from the groups of a message: the first few emoji, then how many
 * reactions there are in all. It holds no state, so a new groups list is what changes it, and an
 * empty one draws nothing.
 */
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { AnimatedEmoji } from '../emoji/AnimatedEmoji';
import { type ReactionGroup, reactionsLabel } from './reaction';

/**
 * Caps the emoji drawn, not the count or the spoken label: six groups show three emoji, yet all
 * six are counted and named.
 */
const MOST_EMOJI = 3;

type Props = { groups: readonly ReactionGroup[]; onPress: () => void };

/** The reactions to a message in short, for its edge. */
export function ReactionPill({ groups, onPress }: Props) {
  // Must stay above the early return, since React needs the same hooks on each render, with or
  // without groups.
  const palette = useDev2();
  if (groups.length === 0) return null;
  // Adds up people, not emoji: counts of 2, 1, 1 and 1 give 5. A total of 1 is not written out.
  const total = groups.reduce((sum, { count }) => sum + count, 0);
  const isMine = groups.some(({ mine }) => mine);
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={reactionsLabel(groups)}
      accessibilityHint="Shows who reacted"
      hitSlop={6}
      onPress={onPress}
      style={[
        styles.pill,
        { backgroundColor: palette.raised, borderColor: isMine ? palette.accent.base : palette.hair.base },
      ]}
    >
      {groups.slice(0, MOST_EMOJI).map(({ emoji }) => (
        <AnimatedEmoji key={emoji} emoji={emoji} size={16} />
      ))}
      {total > 1 && (
        <DText s="time" tabular maxFontSizeMultiplier={1.2}>
          {total}
        </DText>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space.g4,
    paddingVertical: space.g4,
    paddingHorizontal: space.g8,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
});
