/*
 * Lays out a live game: a header with the sound switch and the stop button, a scrolling body, and
 * an optional foot below it. The stop button only opens EndSheet; the owner's onEnd runs after the
 * user confirms there. The frame also measures its content and passes that height, with the scroll
 * view's ref, through FrameScroll, so that useInSight in the body can scroll to what matters. Safe
 * area insets are added here to the header, the body and the foot.
 */
import { type ReactNode, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Enter } from '@/design/motion/Enter';
import { FormScroll } from '@/design/scroll/FormScroll';
import { headerLayer } from '@/design/scroll/layers';
import { space } from '@/design/tokens/dev2Scales';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { control } from '@/design/tokens/sizes';
import { useGameMusic, useGameSound } from '@/games/sessions/sound/useGameSound';
import { useBack } from '@/ui/back';
import { solidIcon } from '@/ui/icon';
import { RoundButton } from '@/ui/parts/RoundButton';
import { GMGround } from '../gm/GMGround';
import { GMHeader } from '../gm/GMHeader';
import { GMSoundButton } from '../gm/gmButtons';
import { EndSheet } from './EndSheet';
import { FrameScroll } from './inSight';

export { GMPrimary, GMSecondary } from '../gm/gmButtons';

/** The header's height without the phone's own bar. */
export const GAME_HEAD = control.touchMin + 8;

const StopMark = solidIcon('M8 5h8a3 3 0 0 1 3 3v8a3 3 0 0 1-3 3H8a3 3 0 0 1-3-3V8a3 3 0 0 1 3-3z', { size: 14 });

type Props = {
  title: string;
  subtitle?: string;
  /** In the header, after the switch for the sounds. */
  right?: ReactNode;
  /** Ends or leaves the game, once the user has said so twice. Without it nothing in the frame does. */
  onEnd?: () => void;
  endTitle?: string;
  endLabel?: string;
  /** What ending costs. */
  endNote?: string;
  /** An action of the game is under way. */
  busy?: boolean;
  /** The body has no insets of its own. */
  bare?: boolean;
  /** Stays at the bottom. */
  foot?: ReactNode;
  children: ReactNode;
};

/** What every live game stands in. The music plays as long as it has the focus. */
export function GameFrame({ title, subtitle, right, busy = false, bare = false, foot, children, ...ending }: Props) {
  // One label serves both the header's button and the sheet's pill, so the user confirms with the
  // same words.
  const { onEnd, endTitle = 'End this game?', endLabel = 'End game', endNote } = ending;
  const { top, bottom } = useSafeAreaInsets();
  const back = useBack();
  const { gameSound, setGameSound } = useGameSound();
  const [isEnding, setEnding] = useState(false);
  const scroll = useRef<ScrollView>(null);
  // The height of the scrolled content. Each change reaches useInSight through the context and
  // makes it scroll again, so a body that grows keeps the marked part in view.
  const [height, setHeight] = useState(0);
  useGameMusic();
  // With a bottom inset of 34, a bare body without a foot gets 58 below it and a usual one 56. A
  // bare body above a foot gets 0, because the foot adds the inset itself.
  const body = bare ? { paddingBottom: foot ? 0 : bottom + 24 } : [styles.insets, { paddingBottom: bottom + 22 }];
  return (
    <GMGround>
      <View style={[styles.head, headerLayer('transparent'), { paddingTop: top + 4, minHeight: top + GAME_HEAD }]}>
        <GMHeader
          title={title}
          subtitle={subtitle}
          onClose={back.show ? back.go : undefined}
          right={
            <>
              <GMSoundButton on={gameSound} onPress={() => setGameSound(!gameSound)} />
              {right}
              {onEnd && (
                <RoundButton
                  look={{ size: 38, box: { backgroundColor: DEV2_TRIVIA.danger }, ink: DEV2_TRIVIA.ink }}
                  label={endLabel}
                  disabled={busy}
                  onPress={() => setEnding(true)}
                >
                  <StopMark color={DEV2_TRIVIA.ink} />
                </RoundButton>
              )}
            </>
          }
        />
      </View>
      <FormScroll
        ref={scroll}
        showsVerticalScrollIndicator={false}
        onContentSizeChange={(_width, now) => setHeight(now)}
        contentContainerStyle={[styles.grow, body]}
      >
        <Enter style={bare ? styles.grow : styles.stack}>
          <FrameScroll value={{ scroll, height }}>{children}</FrameScroll>
        </Enter>
      </FormScroll>
      {foot ? <View style={[styles.foot, { paddingBottom: bottom + 16 }]}>{foot}</View> : null}
      {onEnd && isEnding && (
        <EndSheet
          title={endTitle}
          note={endNote}
          label={endLabel}
          onStay={() => setEnding(false)}
          onEnd={() => {
            // The sheet is dismissed before the game ends, so the question does not linger while
            // onEnd does its work, even if that leaves the frame on screen.
            setEnding(false);
            onEnd();
          }}
        />
      )}
    </GMGround>
  );
}

const styles = StyleSheet.create({
  head: { justifyContent: 'center', paddingBottom: 4, paddingHorizontal: space.gutter },
  grow: { flexGrow: 1 },
  insets: { padding: space.gutter },
  stack: { gap: 18 },
  foot: { gap: 10, paddingTop: 12, paddingHorizontal: space.gutter },
});
