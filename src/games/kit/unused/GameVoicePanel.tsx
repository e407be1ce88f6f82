/*
 * Draws the voice controls of a game from a state that its owner keeps. While status is not "live"
 * there is a join button; once live, the microphone button, the people and a leave button take its
 * place. Presses go back through the functions in voice, and the panel changes only when new props
 * come down. The microphone button turns touches and keys into gesture events, and micOpen and
 * micLine turn the resulting state into its look and the words below it.
 */
import { useRef } from 'react';
import { type GestureResponderHandlers, StyleSheet, View } from 'react-native';
import { SpeakingRing } from '@/calls/kit/SpeakingRing';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { type GameVoiceState, micLine, micOpen } from '@/games/sessions/model/gameVoice';
import { heldControl } from '@/platform/keys/heldControl';
import { Button } from '@/ui/classic/Button';
import { edged } from '@/ui/dev2/buttonLook';
import { MicGlyph } from '../gm/glyphs';

/**
 * Used for the button's width, height and radius, and in the height that screens keep free, so a
 * change here moves them all together.
 */
const MIC = control.touchMin + space[8];

/** What a screen keeps free for the panel. */
export const GAME_VOICE_HEIGHT = MIC + 44 + 2 * space[8];

type Props = {
  voice: GameVoiceState;
  nameOf: (userId: string) => string;
  colourOf: (userId: string) => string;
};

/** Voice for a game: join, talk, leave, and who is there. */
export function GameVoicePanel({ voice, nameOf, colourOf }: Props) {
  const { status, line } = voice;
  // The join button can be pressed only when status is "off". While "joining" it is disabled and
  // says so; while "asking" it keeps the words "Join voice" but is disabled as well.
  const isLive = status === 'live';
  return (
    <View style={styles.panel}>
      {isLive ? (
        <MicButton {...voice} />
      ) : (
        <Button
          kind="secondary"
          label={status === 'joining' ? 'Joining voice…' : 'Join voice'}
          disabled={status !== 'off'}
          onPress={voice.join}
        />
      )}
      <Line>{statusLine(voice)}</Line>
      {line && status !== 'asking' ? <Line wrong>{line}</Line> : null}
      {voice.settings && <Button kind="tertiary" label="Open Settings" onPress={voice.openSettings} />}
      {isLive && (
        <>
          <View style={styles.people}>
            {voice.people.map((id) => (
              <PersonChip key={id} name={nameOf(id)} colour={colourOf(id)} talks={voice.talking.includes(id)} />
            ))}
          </View>
          <Button kind="tertiary" label="Leave voice" onPress={voice.leave} />
        </>
      )}
    </View>
  );
}

/**
 * While "asking", the voice's own line is the status. The panel then leaves out its separate line
 * in the warning colour, or the same words would stand there twice.
 */
function statusLine({ status, mic, line }: GameVoiceState) {
  if (status === 'live') return micLine(mic);
  if (status === 'joining') return 'Joining voice…';
  return status === 'asking' ? line : 'Talk with everyone on this game. Nothing is recorded.';
}

function Line({ children, wrong = false }: { children: string | null; wrong?: boolean }) {
  const { c } = useTheme();
  // A null or empty line draws nothing, so it leaves no gap in the panel.
  if (!children) return null;
  return (
    <Text variant="meta" color={wrong ? c.rust : c['text.muted']} aria-live="polite" style={styles.line}>
      {children}
    </Text>
  );
}

/** Held to talk. It keeps the touch, however far the finger goes. */
function MicButton({ mic, gesture }: Pick<GameVoiceState, 'mic' | 'gesture'>) {
  const { c } = useTheme();
  // Where the finger went down, as a height on the page. A ref is enough, since it is only read in
  // later moves and must not cause a render.
  const from = useRef(0);
  const isOn = micOpen(mic);
  const ground = isOn ? edged(c.gold, c.gold) : edged(c['bg.raised'], c['rule.strong']);
  // Sent when the finger lifts and also when the system takes the touch away, so that a hold which
  // is cut short ends like any other.
  const release = () => gesture({ type: 'release' });
  const touch: GestureResponderHandlers = {
    onStartShouldSetResponder: () => true,
    // Refuses to give the touch to another view, such as a list that would like to scroll, while
    // the microphone is held.
    onResponderTerminationRequest: () => false,
    onResponderGrant({ nativeEvent }) {
      // Has to be set before any move is measured, as every dy is counted from here.
      from.current = nativeEvent.pageY;
      gesture({ type: 'press' });
    },
    // Page heights grow downwards, so sliding up gives a negative dy: from 600 to 540 is -60.
    onResponderMove: ({ nativeEvent }) => gesture({ type: 'move', dy: nativeEvent.pageY - from.current }),
    onResponderRelease: release,
    onResponderTerminate: release,
  };
  // Keys cannot hold and slide, so they send one "toggle" instead. The style is taken out here to
  // be merged with the button's own; left in held, it would be replaced by the style prop further
  // down.
  const { style, ...held } = heldControl(isOn ? 'Turn the mic off' : 'Turn the mic on', () =>
    gesture({ type: 'toggle' }),
  );
  // The touch handlers are spread after held, so they win wherever both set the same one.
  return (
    <View
      {...held}
      {...touch}
      accessibilityLabel={isOn ? 'Mic on' : 'Mic off'}
      accessibilityHint="Hold to talk. Slide up to keep it on. Tap to turn it off."
      accessibilityState={{ selected: isOn }}
      style={[styles.mic, ground, style]}
    >
      <MicGlyph off={false} size={22} color={isOn ? c['ink.on'] : c['text.primary']} />
    </View>
  );
}

/**
 * The person's colour marks both the dot and the ring, and the ring is on while the voice lists
 * this person as talking.
 */
function PersonChip({ name, colour, talks }: { name: string; colour: string; talks: boolean }) {
  const { c } = useTheme();
  return (
    <View style={[styles.chip, { backgroundColor: c['bg.raised'] }]}>
      <View style={[styles.dot, { backgroundColor: colour }]} />
      <Text variant="meta" color={c['text.primary']}>
        {name}
      </Text>
      <SpeakingRing on={talks} colour={colour} radius={radius.full} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { alignItems: 'center', gap: space[4] },
  mic: { width: MIC, height: MIC, borderRadius: MIC / 2, alignItems: 'center', justifyContent: 'center' },
  line: { textAlign: 'center' },
  people: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space[4] },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingVertical: space[2],
    paddingHorizontal: space[4],
    borderRadius: radius.full,
  },
  dot: { width: space[4], height: space[4], borderRadius: radius.full },
});
