/*
 * Builds the page that trivia screens are drawn on. MovingGround hands its canvas to `place`,
 * which puts it on the page colour and gives that to BlurStage as the ground, with the screen as
 * its children. TriviaPage adds the padding and, if asked, scrolling, and draws its overlay after
 * the content but inside the same frame.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { triviaGround } from '@/design/glass/groundColours';
import { MovingGround } from '@/design/glass/MovingGround';
import { Enter } from '@/design/motion/Enter';
import { BlurStage } from '@/design/theme/BlurStage';
import { space } from '@/design/tokens/dev2Scales';
import { KeyboardScrollView } from '@/platform/keys/keyboard';
import { useTrivia } from '../look/gameLook';

/**
 * Takes no touches, as `ground` sets `pointerEvents` to none, and cuts off what the canvas draws
 * past its edges.
 */
export function TriviaGround({ canvas }: { canvas: ReactNode }) {
  return <View style={[styles.ground, { backgroundColor: useTrivia().page }]}>{canvas}</View>;
}

/** What a screen in the trivia look stands on. Glass and sheets on it show the ground blurred. */
export function TriviaFrame({ children }: { children: ReactNode }) {
  return (
    <MovingGround
      colours={triviaGround(useTrivia())}
      place={(canvas) => <BlurStage ground={<TriviaGround canvas={canvas} />}>{children}</BlurStage>}
    />
  );
}

type PageProps = {
  /**
   * A scrolling page also brings its content in through Enter, and lets a tap reach a button while
   * the keyboard is open.
   */
  scroll?: boolean;
  /** What stays free below, besides what the phone needs. */
  bottom?: number;
  /** Drawn over the content. */
  overlay?: ReactNode;
  children: ReactNode;
};

export function TriviaPage({ scroll = false, bottom = 28, overlay, children }: PageProps) {
  const insets = useSafeAreaInsets();
  // The phone's insets are added to the page's own room: a bottom inset of 34 and the usual 28
  // make 62. The overlay gets none of this and must place itself.
  const room = { paddingTop: insets.top + 6, paddingHorizontal: space.gutter, paddingBottom: insets.bottom + bottom };
  return (
    <TriviaFrame>
      {scroll ? (
        <KeyboardScrollView
          gap={space.g16}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          bounces={false}
          overScrollMode="never"
          contentContainerStyle={[styles.grow, room]}
        >
          <Enter style={styles.grow}>{children}</Enter>
        </KeyboardScrollView>
      ) : (
        <View style={[styles.fill, room]}>{children}</View>
      )}
      {overlay}
    </TriviaFrame>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, overflow: 'hidden', pointerEvents: 'none' },
  fill: { flex: 1 },
  grow: { flexGrow: 1 },
});
