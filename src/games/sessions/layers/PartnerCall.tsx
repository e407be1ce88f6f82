/*
 * Draws a call that fills the screen: a kicker, the caller's hexagon in two rings, a title, a
 * countdown and three ways to answer. It keeps no state and runs no timer; the caller hands over
 * the clock as finished text and hears each press through a callback. "Not now" and closing the
 * screen share `onLater`, so both count as the same answer. `busy` disables the three pills but
 * not the closing of the screen, so the user can still get out while an answer is being sent.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { GameHex } from '@/games/kit/look/GameHex';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { hexOf, initialOf } from '@/games/kit/look/players';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { OverScreen } from '@/ui/parts/OverScreen';
import { SoftPill } from './layerParts';

type Props = {
  open: boolean;
  /**
   * Shown at the top as the header, and also given to the screen as its spoken label.
   */
  kicker: string;
  /** The partner's. */
  name: string;
  /** Who calls. */
  userId: string;
  me: string | null;
  title: string;
  /**
   * Null leaves the line out and the column closes up.
   */
  sub: string | null;
  /** How long there is to answer. */
  clock: string;
  busy: boolean;
  /**
   * Null draws nothing. A text appears above the pills and is read out at once, because its live
   * region is assertive.
   */
  error: string | null;
  onJoin: () => void;
  onSoon: () => void;
  /** Also the phone's own way back. */
  onLater: () => void;
};

/** The partner calls the user to play. It covers the whole screen. */
export function PartnerCall({ open, kicker, name, userId, me, title, sub, clock, busy, error, ...on }: Props) {
  const t = useTrivia();
  const { top, bottom } = useSafeAreaInsets();
  // The hooks above have to run before this return, since React needs the same hooks in the same
  // order whether the call is open or not.
  if (!open) return null;
  // CSS paints the first gradient of the list on top, so the glow behind the rings lies over the
  // one in the lower right corner.
  const glow = [
    `radial-gradient(90% 45% at 50% 28%, ${t.glow}, transparent)`,
    `radial-gradient(80% 40% at 100% 100%, ${t.glow2}, transparent)`,
  ].join(', ');
  return (
    <OverScreen everywhere label={kicker} onClose={on.onLater}>
      <View style={[styles.fill, { backgroundColor: t.page }]}>
        <View aria-hidden style={[styles.glow, backgroundImage(glow)]} />
        <ScrollView
          bounces={false}
          contentContainerStyle={[styles.page, { paddingTop: top + 40, paddingBottom: bottom + 24 }]}
        >
          <GText size={12} lh={17} ls={1.6} upper center color={t.accT} accessibilityRole="header">
            {kicker}
          </GText>
          <View style={styles.middle}>
            <View style={[styles.ring, styles.outer, { borderColor: t.accT, boxShadow: `0px 0px 60px ${t.soft}` }]}>
              <View style={[styles.ring, styles.inner, { borderColor: t.accT }]}>
                <GameHex {...hexOf(t, userId, me)} w={92} h={104} letter={initialOf(name)} size={36} />
              </View>
            </View>
            <GText size={30} lh={36} weight="700" center maxFontSizeMultiplier={1.25}>
              {title}
            </GText>
            {sub && (
              <GText size={15} center color={t.w(0.7)}>
                {sub}
              </GText>
            )}
            <View accessible role="group" accessibilityLabel={`${clock} left to answer`}>
              <GText size={54} lh={62} weight="300" tabular center maxFontSizeMultiplier={1.25}>
                {clock}
              </GText>
            </View>
          </View>
          <View style={styles.foot}>
            {error && (
              <GText size={13.5} lh={19} center color={t.danger} accessibilityLiveRegion="assertive">
                {error}
              </GText>
            )}
            <StartPill label={`Join ${name}`} disabled={busy} onPress={on.onJoin} />
            <View style={styles.last}>
              <View style={styles.half}>
                <SoftPill label="In 5 min" disabled={busy} onPress={on.onSoon} />
              </View>
              <View style={styles.half}>
                <SoftPill label="Not now" disabled={busy} onPress={on.onLater} />
              </View>
            </View>
          </View>
        </ScrollView>
      </View>
    </OverScreen>
  );
}

/**
 * `flexGrow` with `space-between` puts the kicker at the top and the pills at the bottom of a tall
 * screen, while content that is too tall scrolls. The two `half` boxes need 130 + 10 + 130 = 270
 * to share a row, which is a screen 314 wide with the page padding; on a narrower one they wrap,
 * and each grows to the full width.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  glow: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  page: { flexGrow: 1, justifyContent: 'space-between', gap: 24, paddingHorizontal: 22 },
  middle: { alignItems: 'center', gap: 12 },
  ring: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderRadius: 999 },
  outer: { width: 200, height: 200, marginBottom: 12 },
  inner: { width: 156, height: 156 },
  foot: { gap: 12 },
  last: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  half: { flexGrow: 1, flexBasis: 130 },
});
