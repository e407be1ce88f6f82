/*
 * Builds a full screen out of a layer behind, a fixed top, scrolling content and an optional
 * sticky foot. Top, content and foot share one KeyboardLift, while the layer behind stays outside
 * it. Whether there is a foot also decides how much room the content leaves at its end.
 */
import { type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { LiftedScroll } from '@/design/scroll/LiftedScroll';
import { space } from '@/design/tokens/dev2Scales';
import { FOOT_FADE, StickyFoot } from '@/games/kit/trivia/StickyFoot';
import { StillTalking } from '@/games/kit/trivia/StillTalking';
import { TriviaFrame } from '@/games/kit/trivia/TriviaFrame';

type Props = {
  /** Lies behind all of it. */
  behind?: ReactNode;
  /** Stays in sight above the content. */
  top?: ReactNode;
  /** Stays in sight below it, above a keyboard too. */
  foot?: ReactNode;
  /** Fills the screen, and scrolls where that isn't enough. */
  children: ReactNode;
};

/** A screen of a party game. */
export function PartyPage({ behind, top, foot, children }: Props) {
  const insets = useSafeAreaInsets();
  // Shown only as part of the foot, above what the caller puts there, so a page without a foot
  // doesn't show it.
  const talk = use(StillTalking);
  // The box around `top` is drawn even when that is empty, since its padding keeps the content out
  // of the top inset. At the lower end the content clears the foot's fade by 8, or without a foot
  // the bottom inset by 20.
  return (
    <TriviaFrame>
      {behind}
      <KeyboardLift clearance={insets.bottom}>
        <View style={{ paddingTop: insets.top + 6, paddingHorizontal: space.gutter }}>{top}</View>
        <LiftedScroll
          gap={foot ? FOOT_FADE : undefined}
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          bounces={false}
          overScrollMode="never"
          contentContainerStyle={[styles.content, { paddingBottom: foot ? FOOT_FADE + 8 : insets.bottom + 20 }]}
        >
          {children}
        </LiftedScroll>
        {foot ? (
          <StickyFoot below>
            <View style={styles.foot}>
              {talk}
              {foot}
            </View>
          </StickyFoot>
        ) : null}
      </KeyboardLift>
    </TriviaFrame>
  );
}

/**
 * `flexGrow` lets short content take the full height, so that a child which grows too can sit at
 * the lower end.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingTop: 14, paddingHorizontal: space.gutter },
  foot: { gap: 10 },
});
