/*
 * Draws an invitation at the top of the screen that is answered by dragging a knob along a track,
 * or put away by a swipe or a button. Two gestures are nested: the card's own swipe for dismissing
 * and the track's sideways drag for joining. The knob's position lives in a shared value, so
 * dragging it needs no React render. The time limit on the invitation is kept by its owner, not
 * here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { timing } from '@/design/motion/animations';
import { settling } from '@/design/motion/classic/springs';
import { Enter } from '@/design/motion/Enter';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { DEV2_HOTCOLD } from '@/design/tokens/gameColours';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { TriviaScope, useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { Sign } from '@/games/kit/trivia/Sign';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { heldControl } from '@/platform/keys/heldControl';
import { WayOut } from '@/ui/parts/Beside';
import type { GamePerson } from '../model/gamePerson';
import { useSwipeAway } from './useSwipeAway';

type Props = {
  /** Who opened the game. */
  person: GamePerson;
  me: string | null;
  title: string;
  line: string;
  /**
   * Turns off the drag and the press on the track; dismissing still works.
   */
  busy: boolean;
  onJoin: () => void;
  onDismiss: () => void;
};

/** Invites to a game that is played outside, nearby. Its banner is dark in both themes. */
export const NearbyInvite = (props: Props) => (
  <Dev2Scope>
    <TriviaScope mode="group" dark>
      <Invite {...props} />
    </TriviaScope>
  </Dev2Scope>
);

function Invite({ person, me, title, line, busy, onJoin, onDismiss }: Props) {
  const { top } = useSafeAreaInsets();
  const { w } = useTrivia();
  const lines = useRoomyLine();
  // The card hangs from the top edge, so it leaves upwards, hence -1.
  const { pan, style } = useSwipeAway({ towards: -1, enough: 30, away: 220, onAway: onDismiss });
  return (
    <Enter style={[styles.place, { top: top + 6 }]}>
      <GestureDetector gesture={pan} touchAction="none">
        <Animated.View aria-live="polite" style={[styles.card, { borderColor: w(0.12) }, style]}>
          <View style={styles.head}>
            <PlayerHex {...person} me={me} w={40} h={45} size={15} />
            <View style={styles.words}>
              <GText size={15} weight="600" numberOfLines={lines}>
                {title}
              </GText>
              <GText size={12.5} color={w(0.7)} numberOfLines={lines}>
                {line}
              </GText>
            </View>
          </View>
          <JoinTrack busy={busy} onJoin={onJoin} />
          <View style={[styles.grab, { backgroundColor: w(0.25) }]} />
          <WayOut label="Not now" onPress={onDismiss} />
        </Animated.View>
      </GestureDetector>
    </Enter>
  );
}

/**
 * The track is 48 + 2 × 4 = 56 high, which leaves the knob the same margin on each side.
 */
const KNOB = 48;
const INSET = 4;
const HEIGHT = KNOB + 2 * INSET;
/**
 * The share of the way after which letting go counts as joining.
 */
const ENOUGH = 0.8;
const RUN_MS = 120;

function JoinTrack({ busy, onJoin }: Pick<Props, 'busy' | 'onJoin'>) {
  const { w } = useTrivia();
  // Zero until the track has been laid out.
  const [width, setWidth] = useState(0);
  // On a track of 300 the knob travels 244 and ends at 4 + 244 + 48 = 296, 4 short of the edge.
  // The minimum of 1 keeps a knob at rest below the threshold before layout, where a travel of 0
  // would make 0 >= 0 true.
  const travel = Math.max(1, width - HEIGHT);
  const x = useSharedValue(0);
  // Sends the knob the rest of the way and calls `onJoin` after the same 120 ms, so the run can be
  // seen before the card goes.
  function join() {
    x.set(timing(travel, RUN_MS));
    setTimeout(onJoin, RUN_MS);
  }
  // The drag begins only after 4 points to the right, and the position is held between 0 and
  // `travel`.
  const pan = Gesture.Pan()
    .enabled(!busy)
    .activeOffsetX(4)
    .onUpdate(({ translationX }) => x.set(Math.min(travel, Math.max(0, translationX))))
    .onEnd(() => {
      // Gesture callbacks run on the UI thread, while `join` uses a timer and a prop and so has to
      // be scheduled on the React Native thread. With a travel of 244 it takes 195.2.
      if (x.get() >= travel * ENOUGH) scheduleOnRN(join);
    })
    .onFinalize(() => {
      // Runs for a cancelled drag too. It uses the same threshold as above, so a knob let go far
      // enough isn't pulled back while it runs out.
      if (x.get() < travel * ENOUGH) x.set(settling(0));
    });
  const knob = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }] }));
  // Covers the knob and its margins: 56 wide at rest, and the whole track at full travel.
  const fill = useAnimatedStyle(() => ({ width: x.get() + HEIGHT }));
  // The way to join without dragging. `held` is taken out because the track has a style list of
  // its own, which a spread `style` would clash with.
  const { style: held, ...control } = heldControl('Join', () => !busy && onJoin());
  return (
    <GestureDetector gesture={pan} touchAction="none">
      <View
        {...control}
        tabIndex={0}
        accessibilityLabel="Swipe to join"
        accessibilityHint="Or double tap to join"
        aria-disabled={busy}
        onLayout={onLaidOut((size) => setWidth(size.width))}
        style={[styles.track, { backgroundColor: w(0.08) }, busy && styles.resting, held]}
      >
        <Animated.View style={[styles.fill, FILL, fill]} />
        <GText size={14} weight="600" color={w(0.8)} style={styles.join}>
          Swipe to join
        </GText>
        <Animated.View style={[styles.knob, KNOB_GROUND, knob]}>
          <Sign glyph="→" size={20} color={DEV2_HOTCOLD.banner} />
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

/**
 * Read by `JoinTrack` only when it renders, so standing below it does no harm; `styles` needs
 * `banner` at load and must come after.
 */
const { banner, knob: knobFoot, knobTop } = DEV2_HOTCOLD;
/**
 * The flat colour lies under the gradient.
 */
const KNOB_GROUND = {
  backgroundColor: knobFoot,
  ...backgroundImage(`linear-gradient(180deg, ${knobTop}, ${knobFoot})`),
};
const FILL = backgroundImage(`linear-gradient(90deg, ${banner}, ${knobFoot})`);

/**
 * `overflow` cuts the fill to the round ends of the track. The knob has no `top`: the track's
 * centring places it 4 from above.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', left: 10, right: 10 },
  card: {
    gap: 12,
    padding: 14,
    paddingBottom: 8,
    borderWidth: 1,
    borderRadius: 26,
    backgroundColor: banner,
    boxShadow: '0px 10px 30px rgba(0,0,0,0.35)',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  track: { height: HEIGHT, borderRadius: HEIGHT / 2, justifyContent: 'center', overflow: 'hidden' },
  resting: { opacity: 0.5 },
  fill: { position: 'absolute', left: 0, top: 0, bottom: 0, borderRadius: HEIGHT / 2 },
  join: { alignSelf: 'flex-end', marginRight: 22 },
  knob: {
    position: 'absolute',
    left: INSET,
    width: KNOB,
    height: KNOB,
    borderRadius: KNOB / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  grab: { alignSelf: 'center', width: 36, height: 4, borderRadius: 2 },
});
