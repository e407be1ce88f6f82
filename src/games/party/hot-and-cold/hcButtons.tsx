/*
 * Gives PillButton the look used for confirming a find: a tall pill with a tick on a disc at its
 * end. It takes the accent of the game's theme, or the hot colours when asked. The other props go
 * straight through to PillButton.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { DEV2_HOTCOLD } from '@/design/tokens/gameColours';
import { pillText } from '@/games/kit/look/pillText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { Sign } from '@/games/kit/trivia/Sign';
import { accentGround } from '@/games/kit/trivia/triviaButtons';
import { PillButton } from '@/ui/parts/PillButton';

/**
 * Look and trailing are left out because the pill sets them itself. The props are spread last, so
 * a caller able to pass them would overwrite both.
 */
type Props = Omit<ComponentProps<typeof PillButton>, 'look' | 'trailing'> & {
  /** For the moment in which the hider stands there. */
  hot?: boolean;
};

/** Says yes to having been found, on either phone. */
export function FoundPill({ hot = false, ...button }: Props) {
  const t = useTrivia();
  // Ink and ground are chosen by the same flag and must change together to stay readable. The ink
  // also colours the tick.
  const ink = hot ? DEV2_HOTCOLD.hotInk : t.onAccent;
  const ground = hot ? { backgroundColor: DEV2_HOTCOLD.hot } : accentGround(t);
  return (
    <PillButton
      look={{ box: [styles.pill, ground], text: pillText(16, '700'), ink, apart: true }}
      trailing={
        <View style={styles.disc}>
          <Sign glyph="✓" size={18} color={ink} />
        </View>
      }
      {...button}
    />
  );
}

/**
 * The disc of 42 in a pill of 58 leaves 8 above and below, the same as the padding on the right,
 * so it sits evenly in the round end.
 */
const styles = StyleSheet.create({
  pill: { minHeight: 58, paddingLeft: 22, paddingRight: 8 },
  disc: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 0,
    backgroundColor: DEV2_HOTCOLD.disc,
  },
});
