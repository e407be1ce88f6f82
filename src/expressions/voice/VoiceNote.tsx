/*
 * Draws a voice note in two rows: the play button and the waveform above, the clock, the speed
 * pill and the caller's own trailing part below. VoiceNote gets the playback state from
 * useVoicePlayback and hands it to VoiceNoteView, which keeps no playback state of its own.
 * Presses and drags go back through the functions in that state, and the new place returns as the
 * progress that moves bars and thumb.
 */
import { type ReactNode, useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { PressScale } from '@/design/motion/classic/PressScale';
import { curve } from '@/design/motion/motionTokens';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Text } from '@/design/type/Text';
import { heldMenu } from '@/platform/keys/heldMenu';
import { IconPause, IconPlay } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import { progressOf, speedLabel, speedSpoken } from '../playback';
import { useVoicePlayback, type VoiceMessage, type VoicePlaybackState } from './useVoicePlayback';
import { VoiceTrack } from './VoiceTrack';
import { Waveform } from './Waveform';

/**
 * Also sets how far the lower row is indented, so the two change together.
 */
const BUTTON = 26;
/**
 * Also the least height of the lower row, which therefore doesn't shrink when the pill is hidden.
 */
const PILL_HEIGHT = 20;
/** A little longer than the player takes between two reports, so that the thumb never waits. */
const STEP_MS = 220;
/**
 * Milliseconds that the play button must be held for a long press.
 */
const HOLD_MS = 280;

type Look = {
  /** As in 1:05. */
  length: string;
  /** The colour of the play button, and those of the waveform. */
  button: string;
  /**
   * Without it the waveform uses the theme's rule colour and the clock the muted text colour.
   */
  color?: string;
  /**
   * Falls back to color. It colours the clock too, but only when color is given.
   */
  dim?: string;
  played: string;
  onHold?: () => void;
  /** Stands at the end of the lower row. */
  trailing?: ReactNode;
};

type Props = Look & {
  /** None while the note has no address: it then shows no button. */
  uri?: string | null;
  /** With it, the note plays on while it is scrolled out of sight. */
  message?: VoiceMessage;
};

/** A voice note to play, as it stands in a message. */
export function VoiceNote({ uri, message, ...look }: Props) {
  const voice = useVoicePlayback(uri, look.length, message);
  // Tests the type and not the truth of the address, so null and undefined hide the button but an
  // empty string doesn't.
  return <VoiceNoteView {...look} voice={voice} hasButton={typeof uri === 'string'} />;
}

/**
 * The length is left out because it has already gone into useVoicePlayback; the view shows the
 * label that comes back.
 */
type ViewProps = Omit<Look, 'length'> & { voice: VoicePlaybackState; hasButton: boolean };

export function VoiceNoteView({ voice, hasButton, button, color, dim = color, played, onHold, trailing }: ViewProps) {
  const { c } = useTheme();
  const still = useStill();
  // False during a drag, so that the thumb follows the finger without a delay, and false when the
  // user wants less motion. The bars breathe by the same rule.
  const isMoving = voice.playing && !voice.dragging && !still;
  const progress = useProgress(voice, isMoving);
  return (
    <View style={styles.note}>
      <View style={styles.upper}>
        {hasButton && (
          <PlayButton canPlay={voice.can} on={voice.playing} color={button} onPress={voice.toggle} onHold={onHold} />
        )}
        <VoiceTrack voice={voice} style={styles.track}>
          <Waveform
            {...{ width: voice.width, color, dim, played, progress }}
            active={voice.active}
            breathing={isMoving}
            dragging={voice.dragging}
          />
        </VoiceTrack>
      </View>
      <View style={[styles.lower, hasButton && styles.besideButton]}>
        <Text variant="micro" tabular color={color ? dim : c['text.muted']} style={styles.clock}>
          {voice.label}
        </Text>
        {voice.showPill && <SpeedPill speed={voice.speed} color={played} onPress={voice.cycleSpeed} />}
        <View style={styles.fill} />
        {trailing}
      </View>
    </View>
  );
}

function useProgress({ place, duration }: VoicePlaybackState, isMoving: boolean): SharedValue<number> {
  const reached = progressOf(place, duration);
  // The first draw already stands at the right place; later places arrive through the effect,
  // because a shared value ignores a new initial value.
  const progress = useSharedValue(reached);
  // While the note moves, each report starts a linear glide to the new place, which joins up with
  // the next one. Otherwise the value jumps there at once, which also replaces a glide that is
  // still under way.
  useEffect(() => progress.set(isMoving ? timing(reached, STEP_MS, curve.linear) : reached), [reached, isMoving]);
  return progress;
}

type ButtonProps = { canPlay: boolean; on: boolean; color: string; onPress: () => void; onHold?: () => void };

function PlayButton({ canPlay, on, color, onPress, onHold }: ButtonProps) {
  // The icon and the label name what a press will do, not what is going on.
  const Glyph = on ? IconPause : IconPlay;
  return (
    <RoundButton
      look={{ ...play, box: { borderWidth: control.hairline, borderColor: color }, ink: color }}
      label={on ? 'Pause voice note' : 'Play voice note'}
      disabled={!canPlay}
      {...heldMenu(onHold)}
      delayLongPress={HOLD_MS}
      onPress={onPress}
    >
      <Glyph size={12} color={color} />
    </RoundButton>
  );
}

/**
 * The part of the look that doesn't depend on the colour; PlayButton adds border and ink.
 */
const play = { size: BUTTON, dim: 0.4, reach: BUTTON + 20, press: PressScale };

function SpeedPill({ speed, color, onPress }: { speed: number; color: string; onPress: () => void }) {
  const text = classicText('micro', { weight: '600', tabular: true });
  return (
    <PillButton
      look={{
        box: [styles.pill, { borderColor: color }],
        text,
        ink: color,
        maxGrowth: 1.5,
        aside: space[3],
        press: Pressable,
      }}
      label={speedLabel(speed)}
      accessibilityLabel={`Playback speed, ${speedSpoken(speed)}`}
      accessibilityHint="Changes the speed for every voice note"
      onPress={onPress}
    />
  );
}

/**
 * besideButton repeats the button's width and the upper row's gap, so the clock starts where the
 * waveform does.
 */
const styles = StyleSheet.create({
  note: { alignSelf: 'stretch' },
  upper: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  track: { flex: 1, height: control.touchMin, justifyContent: 'center' },
  lower: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: PILL_HEIGHT },
  besideButton: { paddingLeft: BUTTON + space[6] },
  clock: { minWidth: 30 },
  fill: { flex: 1 },
  pill: {
    minHeight: PILL_HEIGHT,
    minWidth: 40,
    paddingVertical: 0,
    paddingHorizontal: space[3],
    borderWidth: control.hairline,
  },
});
