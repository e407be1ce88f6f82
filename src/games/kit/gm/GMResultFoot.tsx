/*
 * Shows how a game ended above a row of buttons. A won game's line pops in large and is announced
 * at once, while another line is smaller and waits its turn to be spoken.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { WinPop } from './wins';

type Props = {
  /** How the game ended. */
  line?: string | null;
  /** The user won. */
  win?: boolean;
  /** The buttons, side by side. */
  children: ReactNode;
};

/**
 * `win` has no effect without a `line`, and an empty `line` counts as none: then the buttons stand
 * alone.
 */
export function GMResultFoot({ line, win = false, children }: Props) {
  const { accInk, figure } = useGM();
  return (
    <View style={styles.foot}>
      {line && win ? (
        <WinPop>
          <GText size={34} weight="600" center color={accInk} aria-live="assertive">
            {line}
          </GText>
        </WinPop>
      ) : line ? (
        <GText size={22} weight="600" center color={figure} aria-live="polite">
          {line}
        </GText>
      ) : null}
      <View style={styles.buttons}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({ foot: { gap: 16 }, buttons: { flexDirection: 'row', gap: 12 } });
