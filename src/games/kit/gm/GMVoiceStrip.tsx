/*
 * Shows the people in voice as hexagons beside the user's microphone and leave buttons, with an
 * optional line and a way to the settings below. It holds no state: people, microphone and joining
 * come in as props, and presses go out through callbacks. `GMVoiceStrip` keeps what concerns the
 * column and passes the rest on to `Controls`, while `joining` also reaches each `Person`.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { edged } from '@/ui/dev2/buttonLook';
import { RoundButton } from '@/ui/parts/RoundButton';
import { GameHex } from '../look/GameHex';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';
import { initialOf } from '../look/players';
import { HangUpGlyph, MicGlyph } from './glyphs';
import { VOICE_BARS, VoiceBar } from './VoiceBar';

/** What a game screen keeps free for the open strip when it sizes its board. */
export const GM_VOICE_STRIP_H = 95;

/**
 * `userId` is the list key, so it has to be unique among the people shown; names may repeat.
 */
export type VoicePerson = {
  userId: string;
  name: string;
  you: boolean;
  talking: boolean;
  /** Known of the user alone. */
  muted: boolean;
};

/**
 * `hidden` drops the panel with the people and the controls, but the line and the settings button
 * still show if given. The line is then announced assertively, as it is no longer a side note to
 * the panel.
 */
type Props = {
  people: readonly VoicePerson[];
  micOn: boolean;
  /** The user isn't in yet. */
  joining: boolean;
  line?: string | null;
  /**
   * Called for turning on as well as off. The label and the colours change only once `micOn` comes
   * back changed.
   */
  onMic: () => void;
  onLeave: () => void;
  /** Given when only the phone's settings can allow the microphone. */
  onSettings?: () => void;
  /** Without margins at the sides. */
  bare?: boolean;
  /** Only the line and the way to the settings show. */
  hidden?: boolean;
};

/** Who is in voice, who talks, and the user's own microphone. */
export function GMVoiceStrip({ people, bare = false, hidden = false, line, onSettings, ...controls }: Props) {
  // `controls` holds what was not named above: `micOn`, `joining`, `onMic` and `onLeave`. A new
  // prop of the strip has to be named there, or it ends up in `Controls` too.
  const { live, sub, accInk } = useGM();
  return (
    <View style={[styles.column, !bare && styles.margins]}>
      {!hidden && (
        <View style={[styles.panel, edged(rgba(live.bg, 0.08), rgba(live.bg, 0.3))]}>
          <View style={styles.people}>
            {people.map((person) => (
              <Person key={person.userId} {...person} joining={controls.joining} />
            ))}
          </View>
          <Controls {...controls} />
        </View>
      )}
      {line ? (
        <GText size={11.5} color={sub} aria-live={hidden ? 'assertive' : 'polite'}>
          {line}
        </GText>
      ) : null}
      {onSettings && (
        <Press onPress={onSettings} hitSlop={12} accessibilityRole="button" style={styles.settings}>
          <GText size={11.5} weight="600" color={accInk}>
            Open Settings
          </GText>
        </Press>
      )}
    </View>
  );
}

/**
 * A screen reader gets one image with the name and the state, so the bars, icon or word below the
 * hexagon are hidden from it.
 */
function Person({ name, you, talking, muted, joining }: VoicePerson & { joining: boolean }) {
  // The look's own `you` stays inside `gm`, because taking it out here would clash with the prop
  // `you`.
  const { live, over, quiet, ...gm } = useGM();
  // Talking is asked first, here and in the drawing below: somebody both talking and muted shows
  // bars and is read as "talking".
  const state = talking ? 'talking' : muted ? 'mic off' : 'listening';
  return (
    <View accessible accessibilityRole="image" accessibilityLabel={`${name}, ${state}`} style={styles.person}>
      <GameHex
        w={40}
        h={45}
        inner={{ w: 35, h: 40 }}
        {...(you ? gm.you : gm.other)}
        letter={initialOf(name)}
        size={14}
        weight="400"
        ring={talking ? live.bg : over(0.15)}
        glow={talking ? rgba(live.bg, 0.6) : undefined}
      />
      <View aria-hidden style={styles.state}>
        {talking ? (
          VOICE_BARS.map((height, i) => <VoiceBar key={i} h={height} i={i} on />)
        ) : muted ? (
          <MicGlyph off color={quiet} size={12} strokeWidth={2} />
        ) : (
          <GText size={9.5} color={quiet} maxFontSizeMultiplier={1.2}>
            {you && joining ? 'joining' : 'listening'}
          </GText>
        )}
      </View>
    </View>
  );
}

/**
 * While the user is joining, the microphone button is dimmed and takes no press, but leaving still
 * works, so a join that takes long can be given up.
 */
function Controls({ micOn, joining, onMic, onLeave }: Pick<Props, 'micOn' | 'joining' | 'onMic' | 'onLeave'>) {
  const { live } = useGM();
  const { danger } = useDev2();
  // With the microphone on, the button is filled with the live colour. Off, it has the danger
  // colour as ink, over the same colour at 0.14 with an edge at 0.6.
  const ink = micOn ? live.fg : danger;
  const ground = micOn ? edged(live.bg, live.bg) : edged(rgba(danger, 0.14), rgba(danger, 0.6));
  return (
    <View style={styles.controls}>
      <Press
        onPress={onMic}
        disabled={joining}
        hitSlop={2}
        accessibilityRole="button"
        accessibilityLabel={micOn ? 'Turn your mic off' : 'Turn your mic on'}
        accessibilityState={{ selected: micOn, disabled: joining }}
        aria-pressed={micOn}
        style={[styles.mic, ground, joining && styles.dim]}
      >
        <MicGlyph off={!micOn} color={ink} />
        <GText size={11.5} weight="600" color={ink} maxFontSizeMultiplier={1.3}>
          {micOn ? 'Mic on' : 'Muted'}
        </GText>
      </Press>
      <RoundButton
        look={{ size: 40, box: { backgroundColor: danger }, ink: DEV2_TRIVIA.ink }}
        label="Leave voice"
        onPress={onLeave}
      >
        <HangUpGlyph color={DEV2_TRIVIA.ink} />
      </RoundButton>
    </View>
  );
}

/**
 * `state` has a fixed height of 12, that of the tallest voice bar, so nothing jumps when somebody
 * starts or stops talking. `mic` is 40 high to match the round button beside it.
 */
const styles = StyleSheet.create({
  column: { gap: 6 },
  margins: { marginHorizontal: space.gutter },
  panel: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 22,
  },
  people: { flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  person: { alignItems: 'center', gap: 3, minWidth: 40 },
  state: { height: 12, flexDirection: 'row', alignItems: 'flex-end', gap: 2 },
  controls: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  mic: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 40,
    paddingHorizontal: 12,
    borderRadius: 20,
  },
  dim: { opacity: 0.55 },
  settings: { alignSelf: 'flex-start' },
});
