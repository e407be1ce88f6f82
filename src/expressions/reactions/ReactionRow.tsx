/*
 * Draws a bar with one round button per quick emoji and a last one that opens more. The row keeps
 * no choice of its own: the parent passes chosen in, and a press only calls back, so the mark
 * moves when the parent renders again. What each button does remember is whether a finger is on
 * it, for its fill.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';
import { AnimatedEmoji } from '../emoji/AnimatedEmoji';

const BUTTON = 32;
/**
 * Also sets the touch area: each button reaches out by half of this, so the areas of two
 * neighbours meet in the middle of the gap without overlapping.
 */
const GAP = space.g8;

type Props = {
  /**
   * Each emoji serves as the React key of its button, so none may stand here twice. If chosen is
   * not among them, no button is marked.
   */
  quick: readonly string[];
  /** The user's own emoji on the message. */
  chosen: string | null;
  /** Also called with the chosen one, to take it back. */
  onPick: (emoji: string) => void;
  onMore: () => void;
};

/** The quick reactions at the top of a message's menu. */
export function ReactionRow({ quick, chosen, onPick, onMore }: Props) {
  const palette = useDev2();
  return (
    <View
      accessibilityRole="toolbar"
      accessibilityLabel="React"
      style={[styles.row, { backgroundColor: palette.raised, borderColor: palette.hair.base }]}
    >
      {quick.map((emoji) => (
        <Round
          key={emoji}
          label={`${emoji === chosen ? 'Remove' : 'React'} ${emoji}`}
          isChosen={emoji === chosen}
          onPress={() => onPick(emoji)}
        >
          <AnimatedEmoji emoji={emoji} size={24} />
        </Round>
      ))}
      <Round label="More emoji" onPress={onMore}>
        <DText s="section" allowFontScaling={false}>
          +
        </DText>
      </Round>
    </View>
  );
}

/**
 * Without isChosen, as for the plus button, no picked state is set at all; false does set one, for
 * an emoji that could be chosen but isn't.
 */
type RoundProps = { label: string; isChosen?: boolean; onPress: () => void; children: ReactNode };

function Round({ label, isChosen, onPress, children }: RoundProps) {
  const palette = useDev2();
  const [isPressed, setPressed] = useState(false);
  // Gives way to the accent fill, so a chosen button looks the same while pressed. An unchosen one
  // has no fill until it is touched.
  const atRest = isPressed ? palette.tile : undefined;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={label}
      {...(isChosen !== undefined && pickedState(isChosen))}
      hitSlop={GAP / 2}
      onPressIn={() => setPressed(true)}
      onPressOut={() => setPressed(false)}
      onPress={onPress}
      style={[styles.button, { backgroundColor: isChosen ? palette.accentA(0.22) : atRest }]}
    >
      {children}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: GAP,
    padding: space.g6,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  button: {
    width: BUTTON,
    height: BUTTON,
    borderRadius: BUTTON / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
