/*
 * Draws the box a film plays in and, on request, the labels and the play button over it.
 * WatchStage sizes the box from the window, then stacks player, chrome and overlay in that order,
 * so that later ones lie on top. StageChrome shows each part only when its prop calls for it, and
 * lets touches through to the player everywhere but on the play button. No playback state is kept
 * here: times, progress and the play action all come in as props.
 */
import type { ReactNode, Ref } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PairHexes, type PairPerson } from '@/couples/kit/PairHex';
import { StripeBox } from '@/couples/kit/media';
import { Pulse } from '@/design/motion/Pulse';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES, DEV2_COUPLES_ALL } from '@/design/tokens/dev2Colours';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { IconPlay } from '@/ui/dev2/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import { from0To1 } from '@/within';

/** How much of the window's height a stage takes at most. */
const HIGHEST = 0.55;

const { videoStripe, videoShade, videoText, videoBody, videoTrack } = DEV2_COUPLES;

type Chrome = {
  title?: string;
  /** Where it is, and how long it is. */
  time?: string;
  /**
   * Stands after the track, as `time` stands before it. Without a `title` the whole bar is left
   * out, and both times and the track with it.
   */
  end?: string;
  /** From 0 to 1; null where that isn't known. */
  progress?: number | null;
  /** Others watch along. */
  together: boolean;
  me: PairPerson;
  partner: PairPerson;
  /**
   * Without it there is no play button, and `playRef`, `playLabel` and `playDisabled` have no
   * effect.
   */
  onPlay?: () => void;
  playRef?: Ref<View>;
  playLabel: string;
  playDisabled?: boolean;
};

type Props = Chrome & {
  /** The player, which fills it. */
  children?: ReactNode;
  /**
   * When false, the badge, the play button and the title bar all go, whatever their props say; the
   * player and the overlay stay.
   */
  showChrome: boolean;
  /** Its width over its height. */
  aspect?: number;
  /** Lies over everything, and takes no touch. */
  overlay?: ReactNode;
};

/** Where a film plays, as wide as the screen. */
export function WatchStage({ children, showChrome, aspect = 16 / 9, overlay, ...chrome }: Props) {
  const { width, height } = useWindowDimensions();
  // At the full window width the box would be `width / aspect` high, and this is the limit for
  // that. In a window of 390 by 844 the limit is 464.2: a 16:9 film needs about 219 and keeps its
  // ratio, while a 9:16 film would need about 693 and gets the fixed height instead.
  const highest = height * HIGHEST;
  return (
    <StripeBox
      colours={[videoShade, videoStripe]}
      style={width / aspect > highest ? { height: highest } : { aspectRatio: aspect }}
    >
      <View style={StyleSheet.absoluteFill}>{children}</View>
      {showChrome && <StageChrome {...chrome} />}
      {overlay ? <View style={styles.overlay}>{overlay}</View> : null}
    </StripeBox>
  );
}

/**
 * A `progress` left out becomes null and hides the track, whereas 0 still draws it, empty; that is
 * why the check below compares with null and does not test for truth. The props for the play
 * button are gathered in `play`.
 */
function StageChrome({ title, time, end, progress = null, together, me, partner, onPlay, ...play }: Chrome) {
  return (
    <View style={styles.chrome}>
      {together && (
        <View style={styles.badge}>
          <PairHexes me={me} partner={partner} size="mini" />
          <View style={styles.dot}>
            <Pulse size={12} colour={DEV2_COUPLES_ALL.verified} />
          </View>
          <DText s="small" color={videoText}>
            Together
          </DText>
        </View>
      )}
      {onPlay && (
        <View style={styles.centre}>
          <RoundButton
            ref={play.playRef}
            look={{ size: 60, box: styles.play, ink: videoText, dim: 0.6 }}
            label={play.playLabel}
            disabled={play.playDisabled}
            onPress={onPlay}
          >
            <IconPlay size={24} color={videoText} />
          </RoundButton>
        </View>
      )}
      {title ? (
        <View style={[styles.bar, backgroundImage(shade)]}>
          <DText s="label" color={videoText} numberOfLines={1}>
            {title}
          </DText>
          <View style={styles.times}>
            {time ? <Clock>{time}</Clock> : null}
            {progress !== null && <Track progress={progress} />}
            {end ? <Clock>{end}</Clock> : null}
          </View>
        </View>
      ) : null}
    </View>
  );
}

/**
 * Runs from the bottom up: densest behind the times, still 0.7 at 55% of the bar's height, then
 * fading to nothing, so that the bar has no hard upper edge over the picture.
 */
const shade = `linear-gradient(to top, ${alpha(videoShade, 0.94)}, ${alpha(videoShade, 0.7)} 55%, ${alpha(videoShade, 0)})`;

const Clock = ({ children }: { children: string }) => (
  <DText s="small" tabular color={videoBody}>
    {children}
  </DText>
);

function Track({ progress }: { progress: number }) {
  // One percentage serves both as the width of the filled part and as the left edge of the knob.
  // The knob's margin of -6, half its width of 12, then centres it on the end of the fill. A
  // progress of 0.48 puts both at 48%.
  const at = `${from0To1(progress) * 100}%` as const;
  return (
    <View aria-hidden style={styles.track}>
      <View style={[styles.filled, { width: at }]} />
      <View style={[styles.knob, { left: at }]} />
    </View>
  );
}

/**
 * With `box-none` the full-size chrome and centre views take no touch themselves but leave their
 * children able to. With the default they would cover the player and swallow its touches.
 */
const styles = StyleSheet.create({
  chrome: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  overlay: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  badge: {
    position: 'absolute',
    top: space.g12,
    right: space.g12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g8,
    paddingVertical: space.g4,
    paddingHorizontal: space.g10,
    borderRadius: radius.pill,
    backgroundColor: alpha(videoShade, 0.8),
    pointerEvents: 'none',
  },
  dot: {
    width: 6,
    height: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 3,
    backgroundColor: DEV2_COUPLES_ALL.verified,
  },
  centre: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
  play: { backgroundColor: alpha(videoShade, 0.72), borderWidth: 1, borderColor: alpha(videoTrack, 0.3) },
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    gap: space.g4,
    paddingTop: 28,
    paddingBottom: space.g12,
    paddingHorizontal: space.gutter,
    pointerEvents: 'none',
  },
  times: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  track: { flex: 1, height: 4, justifyContent: 'center', borderRadius: 2, backgroundColor: alpha(videoTrack, 0.25) },
  filled: { height: 4, borderRadius: 2, backgroundColor: videoText },
  knob: { position: 'absolute', width: 12, height: 12, marginLeft: -6, borderRadius: 6, backgroundColor: videoText },
});
