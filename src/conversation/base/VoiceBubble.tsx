/*
 * Lays out a voice note inside a message bubble: a play button, the waveform, a clock and, at
 * times, a speed pill. It runs in two ways. With a player, the position, label, button and speed
 * all come from that object, and the waveform sits in a track that carries a thumb. Without one,
 * the plain `progress`, `playing` and `onToggle` props stand in and there is nothing to drag. One
 * ink colour, chosen from whose note it is, runs through all the pieces.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { type Dev2Tone, dev2Tone, toneName } from '@/design/tokens/dev2People';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { progressOf, speedLabel, speedSpoken } from '@/expressions/playback';
import type { VoicePlaybackState } from '@/expressions/voice/useVoicePlayback';
import { VoiceTrack } from '@/expressions/voice/VoiceTrack';
import { heldMenu } from '@/platform/keys/heldMenu';
import { IconPause, IconPlay } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import { Bubble, type BubbleProps, HOLD_MS } from './Bubble';
import { Waveform } from './Waveform';

const THUMB = 10;

type Props = BubbleProps & {
  /** Their heights, as `barsFrom` makes them. */
  bars: readonly number[];
  /** As in 1:05. */
  duration: string;
  /** Plays the note. Without it the note shows what it is given. */
  player?: VoicePlaybackState;
  /**
   * This and the next two count only without a player, whose own state takes their place.
   */
  progress?: number;
  playing?: boolean;
  onToggle?: () => void;
  onHold?: () => void;
  /** The sender's, where they aren't shown. */
  tone?: Dev2Tone;
  /** Of the sender, where they aren't shown. */
  senderName?: string;
};

/** A voice note as a message. */
export function VoiceBubble({ bars, duration, player, onHold, tone, senderName, ...props }: Props) {
  // These three are taken out here so that what is left can be spread onto the bubble as its own
  // props.
  const { progress = 0, playing = false, onToggle, ...bubble } = props;
  const p = useDev2();
  // A tone on the shown sender wins over the separate `tone`, and neutral is the last resort.
  const { ink, glyph } = inksOf(bubble.mine ? null : (bubble.sender?.tone ?? tone ?? 'neutral'), p);
  const share = player ? progressOf(player.place, player.duration) : progress;
  // An empty name counts as none here, so it falls through to `senderName` and then to "Someone".
  const who = bubble.mine ? 'You' : bubble.sender?.name || senderName || 'Someone';
  // Empty pieces drop out before joining, so a note without meta reads "Ada: voice note, 1:05"
  // with no trailing comma.
  const spoken = [`${who}: voice note`, duration, bubble.meta].filter(Boolean).join(', ');
  const waveform = <Waveform bars={bars} progress={share} colour={ink} rest={alpha(ink, 0.4)} />;
  return (
    <Bubble {...bubble} label={spoken} onLongPress={onHold}>
      <View style={[styles.row, player?.showPill && styles.closer]}>
        <PlayButton
          isPlaying={player?.playing ?? playing}
          canPlay={player?.can ?? true}
          onPress={player?.toggle ?? onToggle}
          onHold={onHold}
          hint={onHold ? `${spoken}. Hold for options` : spoken}
          {...{ ink, glyph }}
        />
        {player ? (
          <VoiceTrack voice={player} style={styles.track}>
            {waveform}
            {player.active && <Thumb at={share * player.width} isHeld={player.dragging} colour={ink} />}
          </VoiceTrack>
        ) : (
          waveform
        )}
        <DText
          s="small"
          tabular
          color={bubble.mine ? p.bubbleOutText : p.muted}
          numberOfLines={1}
          style={[styles.clock, player && styles.steady]}
        >
          {player?.label ?? duration}
        </DText>
        {player?.showPill && <SpeedPill speed={player.speed} ink={ink} onPress={player.cycleSpeed} />}
      </View>
    </Bubble>
  );
}

/** What the note is drawn in, and what shows on that. The user's own notes have no tone. */
function inksOf(tone: Dev2Tone | null, p: Dev2Palette): { ink: string; glyph: string } {
  if (tone === null) return { ink: p.bubbleOutText, glyph: p.bubbleOut };
  // The ink tone takes the incoming bubble's colour for its glyph; other tones use their own
  // background.
  return { ink: toneName(tone, p), glyph: tone === 'ink' ? p.bubbleIn : dev2Tone(tone, p).bg };
}

type ButtonProps = {
  isPlaying: boolean;
  canPlay: boolean;
  ink: string;
  glyph: string;
  onPress?: () => void;
  onHold?: () => void;
  /** A phone has no names for groups. */
  hint: string;
};

/**
 * The button handles a hold itself, with the same delay as the bubble, so that holding on either
 * opens the same menu after the same time.
 */
function PlayButton({ hint, isPlaying, canPlay, ink, glyph, onPress, onHold }: ButtonProps) {
  const Glyph = isPlaying ? IconPause : IconPlay;
  return (
    <RoundButton
      look={{ size: BUTTON, box: { backgroundColor: ink }, ink: glyph, dim: 0.4 }}
      label={isPlaying ? 'Pause voice message' : 'Play voice message'}
      accessibilityHint={hint}
      disabled={!canPlay}
      {...heldMenu(onHold)}
      delayLongPress={HOLD_MS}
      onPress={onPress}
    >
      <Glyph size={12} color={glyph} />
    </RoundButton>
  );
}

/**
 * `at` is the thumb's centre within the track, so half its width is taken off: at 60 it starts at
 * 55. Scaling enlarges it while held without moving that centre.
 */
function Thumb({ at, isHeld, colour }: { at: number; isHeld: boolean; colour: string }) {
  const transform = [{ scale: isHeld ? 1.3 : 1 }];
  return <View style={[styles.thumb, { left: at - THUMB / 2, backgroundColor: colour, transform }]} />;
}

function SpeedPill({ speed, ink, onPress }: { speed: number; ink: string; onPress: () => void }) {
  return (
    <PillButton
      look={{
        box: [styles.pill, { borderColor: ink }],
        text: dev2Text('time', { weight: '600', tabular: true }),
        ink,
        aside: 4,
      }}
      label={speedLabel(speed)}
      accessibilityLabel={`Playback speed, ${speedSpoken(speed)}`}
      accessibilityHint="Changes the speed for every voice note"
      onPress={onPress}
    />
  );
}

const BUTTON = 32;
/**
 * The track is taller than the button to give a finger more room. Its vertical margin of (32 - 44)
 * / 2 = -6 takes the extra height back, so the row stays 32 high.
 */
const TRACK = 44;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  closer: { gap: 8 },
  track: { flexShrink: 1, height: TRACK, marginVertical: (BUTTON - TRACK) / 2, justifyContent: 'center' },
  thumb: {
    position: 'absolute',
    top: (TRACK - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    pointerEvents: 'none',
  },
  clock: { flexShrink: 0 }, // the waveform gives way
  steady: { minWidth: 28 },
  pill: { minHeight: 20, minWidth: 34, paddingVertical: 0, paddingHorizontal: 6, borderWidth: 1 },
});
