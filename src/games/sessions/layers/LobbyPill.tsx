/*
 * Draws the small banner of a lobby: a ring with the countdown, the title, a few faces, one action
 * and a way to put it away. It keeps no lobby data of its own; texts and the ring's share arrive
 * ready made, and each gesture goes out through a handler. Pressing the body opens the lobby,
 * while the button acts directly without opening it first.
 */
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { Enter } from '@/design/motion/Enter';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GameHex } from '@/games/kit/look/GameHex';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { pillText } from '@/games/kit/look/pillText';
import { hexOf } from '@/games/kit/look/players';
import { accentGround } from '@/games/kit/trivia/triviaButtons';
import { PillButton } from '@/ui/parts/PillButton';
import type { GamePerson } from '../model/gamePerson';
import { TimeRing } from './layerParts';
import { WayOut } from '@/ui/parts/Beside';
import { useSwipeAway } from './useSwipeAway';

/**
 * These fit what `LobbyLayer` spreads from its view, so a renamed field has to change in both
 * places.
 */
type Props = {
  /** From the bottom edge. */
  bottom: number;
  /**
   * Stands inside the ring and is also spoken in the label, as the ring's text isn't reached
   * separately.
   */
  clock: string;
  /** What is left of the countdown, from 0 to 1. */
  part: number;
  title: string;
  people: readonly GamePerson[];
  /**
   * Shown beside the faces and spoken after the title.
   */
  waiting: string;
  me: string | null;
  action: string;
  /**
   * Disables the action alone; the lobby can still be opened or put away meanwhile.
   */
  busy: boolean;
  onOpen: () => void;
  onAction: () => void;
  /**
   * Called by the swipe as well as by the button at the end, so putting the pill away doesn't
   * depend on a gesture.
   */
  onDismiss: () => void;
};

/**
 * Further people are left out without a count: of 7, the first 5 are drawn.
 */
const FACES = 5;

/** A game that is about to start, over the tab bar. */
export function LobbyPill({ bottom, clock, part, title, people, waiting, me, action, busy, ...on }: Props) {
  const t = useTrivia();
  // The ground and border follow the app's theme, while the accent comes from the game look.
  const { raised, hair } = useDev2();
  const lines = useRoomyLine();
  // The pill sits at the bottom, so it leaves downwards, as its accessibility hint says.
  // `NearbyInvite`, at the top, passes -1 instead.
  const { pan, style } = useSwipeAway({ towards: 1, enough: 36, away: 160, fades: 120, onAway: on.onDismiss });
  return (
    <Enter style={[styles.place, { bottom }]}>
      <GestureDetector gesture={pan} touchAction="none">
        <Animated.View style={[styles.pill, { backgroundColor: raised, borderColor: hair.strong }, style]}>
          <Press
            accessibilityRole="button"
            accessibilityLabel={`${title}. ${waiting}. Starts in ${clock}. Open the lobby`}
            accessibilityHint="Swipe down to put it away"
            onPress={on.onOpen}
            style={styles.open}
          >
            <TimeRing size={40} thick={4} part={part} track={t.w(0.14)} fill={t.acc}>
              <GText size={10.5} weight="600" tabular allowFontScaling={false}>
                {clock}
              </GText>
            </TimeRing>
            <View style={styles.words}>
              <GText size={14.5} weight="600" numberOfLines={lines}>
                {title}
              </GText>
              <View style={styles.people}>
                <View style={styles.faces}>
                  {people.slice(0, FACES).map(({ userId }, at) => (
                    <View key={userId} style={at > 0 && styles.over}>
                      <GameHex {...hexOf(t, userId, me)} w={14} h={16} letter="" size={8} />
                    </View>
                  ))}
                </View>
                <GText size={12} color={t.w(0.7)}>
                  {waiting}
                </GText>
              </View>
            </View>
          </Press>
          <PillButton
            look={{ box: [styles.action, accentGround(t)], text: pillText(13.5, '700'), ink: t.onAccent, reach: 48 }}
            label={action}
            disabled={busy}
            onPress={on.onAction}
          />
          <WayOut label="Put it away" onPress={on.onDismiss} />
        </Animated.View>
      </GestureDetector>
    </Enter>
  );
}

/**
 * `minWidth: 0` lets a long title be cut short instead of pushing the buttons out. Faces after the
 * first overlap by 4, so five that are 14 wide take 14 + 4 × 10 = 54.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', left: 14, right: 14 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 10,
    borderWidth: 1,
    borderRadius: 32,
    boxShadow: '0px 10px 30px rgba(0,0,0,0.28)',
  },
  open: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  people: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  faces: { flexDirection: 'row' },
  over: { marginLeft: -4 },
  action: { minHeight: 40, paddingHorizontal: 18 },
});
