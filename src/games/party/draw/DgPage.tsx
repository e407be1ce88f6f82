/*
 * Lays out a full screen: a row of controls with a clock, then a strip, then the children, inside
 * a trivia frame that lifts with the keyboard. The leaving props go through to a hook, which gives
 * back a button for the row and a question for after the frame. The screen holds no state of its
 * own here, so the clock moves when the caller passes a new label.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { space } from '@/design/tokens/dev2Scales';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { TriviaFrame } from '@/games/kit/trivia/TriviaFrame';
import { type Leaving, useWayOut } from '@/games/party/page/useWayOut';

type Props = Leaving & {
  /** What the row above begins with. */
  head: ReactNode;
  /** What is left, as "1:20". */
  clock: string;
  right: ReactNode;
  strip: ReactNode;
  children: ReactNode;
};

/** A screen with the board. It never scrolls, and shrinks above a keyboard. */
export function DgPage({ head, clock, right, strip, children, ...leaving }: Props) {
  // Both parts have to be rendered. The question is a sibling of TriviaFrame, so the page's
  // padding and the keyboard lift don't apply to it.
  const wayOut = useWayOut(leaving);
  // The bottom inset is used twice: with 34, the page is padded by 44 and the lift gets a
  // clearance of 34.
  const insets = useSafeAreaInsets();
  return (
    <>
      <TriviaFrame>
        <KeyboardLift clearance={insets.bottom}>
          <View style={[styles.page, { paddingTop: insets.top + 6, paddingBottom: insets.bottom + 10 }]}>
            <View style={styles.row}>
              {wayOut.button}
              <View style={styles.head}>{head}</View>
              {right}
              <ClockPill label={clock} />
            </View>
            {strip}
            {children}
          </View>
        </KeyboardLift>
      </TriviaFrame>
      {wayOut.question}
    </>
  );
}

/**
 * The text alone doesn't say what the time means, so "1:20" gets the label "1:20 left".
 */
function ClockPill({ label }: { label: string }) {
  const { w } = useTrivia();
  return (
    <View style={[styles.clock, { borderColor: w(0.16), backgroundColor: w(0.06) }]}>
      <GText size={13} weight="600" tabular role="group" accessibilityLabel={`${label} left`}>
        {label}
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 10, paddingHorizontal: space.gutter },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 40 },
  // With less room than that, the voice pill gives up its word first.
  head: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 150,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  clock: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 999, borderWidth: 1 },
});
