/*
 * Draws the view of a voice note in a fixed list of states, with nothing behind it that plays.
 * `Bubble` lays each partial state over a resting note of 65 seconds and hands the result to
 * `VoiceNoteView`. The exported looks differ in whose note it is and in the theme around it;
 * `Notes` draws the same list for them all.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { CouplesRoom } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { clock } from '../playback';
import type { VoicePlaybackState } from './useVoicePlayback';
import { VoiceNoteView } from './VoiceNote';

type State = Partial<VoicePlaybackState>;

/**
 * Names only what differs from the resting note in `Bubble`, so `{}` is that note itself.
 */
const STATES: State[] = [
  {},
  { playing: true, active: true, place: 29, showPill: true },
  { active: true, place: 29, showPill: true, speed: 1.25 },
  { playing: true, active: true, dragging: true, place: 58, showPill: true, speed: 2 },
  { active: true, place: 0, showPill: true },
  { can: false },
];

export const Received = () => <Notes isOwn={false} />;
export const Own = () => <Notes isOwn />;
export const InARoom = () => (
  <CouplesRoom shared="ocean">
    <Notes isOwn={false} />
  </CouplesRoom>
);

function Notes({ isOwn }: { isOwn: boolean }) {
  const { c } = useTheme();
  return (
    <ScrollView style={{ backgroundColor: c['bg.page'] }} contentContainerStyle={{ padding: 22, gap: 12 }}>
      {STATES.map((state, index) => (
        <Bubble key={index} isOwn={isOwn} state={state} />
      ))}
      <Bubble isOwn={isOwn} state={{ can: false }} hasButton={false} />
      <Bubble isOwn={isOwn} state={{ active: true, place: 29, showPill: true }} width={213} />
    </ScrollView>
  );
}

type Props = { isOwn: boolean; state: State; hasButton?: boolean; width?: number };

function Bubble({ isOwn, state, hasButton = true, width: bubbleWidth = 280 }: Props) {
  const { c } = useTheme();
  // 0 until the track tells its width through `setWidth`; from then on it goes back to the view in
  // `voice`.
  const [width, setWidth] = useState(0);
  // The state is spread last and so wins over the defaults. `label` is worked out from the state's
  // own place: an active note at 29 shows the clock at 29 seconds, an inactive one its length,
  // 1:05 for 65 seconds.
  const voice: VoicePlaybackState = {
    can: true,
    playing: false,
    dragging: false,
    active: false,
    place: 0,
    duration: 65,
    label: state.active ? clock(state.place) : '1:05',
    speed: 1,
    showPill: false,
    toggle() {},
    goTo() {},
    cycleSpeed() {},
    width,
    track: { setWidth, drag() {} },
    ...state,
  };
  const own = { button: c['ink.on'], played: c['ink.on'], color: c['ink.on'], dim: c['ink.on.muted'] };
  const colours = isOwn ? own : { button: c['gold.text'], played: c['gold.text'] };
  return (
    <View
      style={{
        width: bubbleWidth,
        alignSelf: isOwn ? 'flex-end' : 'flex-start',
        paddingHorizontal: 14,
        paddingTop: 9,
        paddingBottom: 6,
        borderRadius: radius.lg,
        backgroundColor: c[isOwn ? 'ink' : 'bg.raised'],
      }}
    >
      <VoiceNoteView
        {...colours}
        voice={voice}
        hasButton={hasButton}
        trailing={
          <Text variant="micro" tabular color={c[isOwn ? 'ink.on.muted' : 'text.faint']}>
            14:30
          </Text>
        }
      />
    </View>
  );
}
