/*
 * Shows a call that rings and carries it to its end: answered, declined or gone. Ringing follows
 * the incoming and the answering call in the store and remembers the last one, so the face doesn't
 * vanish between the two. Ring draws that call and passes presses back up, where `answer` accepts
 * the call and then opens its screen or the room. Ground chooses what lies behind, and Pills
 * offers the quick replies.
 */
import { router } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, type Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { declineLabel, type DeclineWords } from '@/backend/models/ring';
import { Enter } from '@/design/motion';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { toneForProfileId } from '@/design/tokens/tones';
import { screenReader } from '@/platform/keys/screenReader';
import { StreamView } from '@/platform/sound/StreamView';
import { useStore } from '@/store';
import { type IncomingCall, useCalls } from '../CallContext';
import { CallGround } from '../kit/CallGround';
import { useAuraAccent } from '../kit/useAuraAccent';
import { Wash } from '../kit/Wash';
import { DECLINE_WORDS } from '../ring/ringLimits';
import { NoCallYet } from './NoCallYet';
import { RingActions, RingFace, RingPill, RingPills } from './ringPieces';
import { Settling } from './Settling';
import { useExitToRoom } from './useExitToRoom';
import { useOwnScreen } from './useOwnScreen';

/** A call that rings. The caller's face stays while the call is being answered. */
export function Ringing() {
  const calls = useCalls();
  const [incoming, answering] = [useStore(calls.incoming), useStore(calls.answering)];
  const { close, leave } = useOwnScreen();
  const exit = useExitToRoom();
  // A call moves from `incoming` to `answering` when it is accepted; either one counts as the call
  // at hand, the ringing one first.
  const now = incoming ?? answering;
  const [last, setLast] = useState(now);
  // Two separate marks: this one is set by a press here, the next by the store's `answering`,
  // which can be set without such a press. Neither is ever set back.
  const [isAnswering, setAnswering] = useState(false);
  const [wasHandedOver, setHandedOver] = useState(false);
  // Runs while drawing. Null is never stored, so `last` still holds the call after the store has
  // let go of it.
  if (now && now !== last) setLast(now);
  if (answering && !wasHandedOver) setHandedOver(true);

  // Closes just for a ring that was shown and then went without being answered. If the call was
  // being accepted, the store may be empty for a moment too, and closing then would get in the way
  // of the step to the call's screen.
  const isGone = last !== null && !now && !isAnswering && !wasHandedOver;
  useEffect(() => {
    if (isGone) close();
    // once for each ring that goes
  }, [isGone]);

  async function answer(kind: 'audio' | 'video') {
    // `isAnswering` is never reset, so once a press has taken effect, later ones end here.
    if (!last || isAnswering) return;
    setAnswering(true);
    const answered = await calls.accept(kind);
    // A group call has one screen for both kinds. Otherwise the kind that was pressed decides, not
    // the one that rang: "Audio only" on a video call opens `/call/audio`.
    const screen = last.mode === 'group' ? 'group' : kind;
    // Anything but "connected" leads to the room of the call. `replace` puts the call in place of
    // this screen, so going back doesn't return to a ring that is over.
    leave(() => (answered === 'connected' ? router.replace(`/call/${screen}`) : exit(last.roomId)));
  }

  // Nothing has rung yet since this screen came up; NoCallYet waits briefly and then closes it.
  if (!last) return <NoCallYet />;
  return (
    <Ring
      ring={now ?? last}
      isLocked={isAnswering || answering !== null}
      onAnswer={(kind) => void answer(kind)}
      onDecline={calls.decline}
    />
  );
}

type Props = {
  ring: IncomingCall;
  /**
   * Disables the buttons and removes the pills, while the face stays.
   */
  isLocked: boolean;
  onAnswer: (kind: 'audio' | 'video') => void;
  /**
   * Called without words it declines with no message.
   */
  onDecline: (words?: DeclineWords) => void;
};

function Ring({ ring, isLocked, onAnswer, onDecline }: Props) {
  const insets = useSafeAreaInsets();
  const uri = usePersonPhoto(ring.userId);
  const { title, sub, spoken } = wordsFor(ring);
  const isVideo = ring.kind === 'video';
  // Handed to RingFace for its title, so that the screen reader can be moved there once on
  // mounting. The announcement below follows the words instead, and comes again if another call
  // takes this one's place.
  const face = useRef<Text>(null);
  useEffect(() => screenReader.moveTo(face.current), []);
  useEffect(() => screenReader.announce(spoken), [spoken]);
  return (
    <View style={styles.screen}>
      <Ground ring={ring} />
      <Settling style={[styles.parts, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <ScrollView contentContainerStyle={styles.gutter} showsVerticalScrollIndicator={false}>
          <Enter>
            <RingFace
              title={face}
              name={title}
              sub={sub}
              uri={uri}
              tone={ring.mode === 'group' ? 'neutral' : toneForProfileId(ring.userId)}
            />
          </Enter>
          {!isLocked && (
            <Enter index={1}>
              <Pills onAudioOnly={isVideo ? () => onAnswer('audio') : undefined} onReply={onDecline} />
            </Enter>
          )}
        </ScrollView>
        <RingActions
          video={isVideo}
          disabled={isLocked}
          onAnswer={() => onAnswer(ring.kind)}
          onDecline={() => onDecline()}
        />
      </Settling>
    </View>
  );
}

/** The caller's camera, or what stands for it. */
function Ground({ ring: { kind, mode, roomId } }: { ring: IncomingCall }) {
  // The hooks come before the returns, as the kind may differ from ring to ring. A preview is
  // drawn only for a video call between two; a group, or a preview that hasn't come, gets the
  // wash.
  const { c } = useTheme();
  const preview = useStore(useCalls().preview);
  const accent = useAuraAccent(roomId);
  if (kind === 'audio') return <CallGround accent={accent} />;
  if (mode === 'group' || !preview) return <Wash name="call" style={StyleSheet.absoluteFill} />;
  return (
    <>
      <StreamView stream={preview} style={StyleSheet.absoluteFill} />
      <View style={[styles.shade, { backgroundColor: c.scrim }]} />
    </>
  );
}

type PillsProps = { onAudioOnly?: () => void; onReply: (words: DeclineWords) => void };

/**
 * One set of pills takes the place of the other: the reply words and "Back", or the first choices.
 * A chosen reply declines the call with those words.
 */
function Pills({ onAudioOnly, onReply }: PillsProps) {
  const [isReplying, setReplying] = useState(false);
  if (isReplying) {
    return (
      <RingPills>
        {DECLINE_WORDS.map((words) => (
          <RingPill key={words} label={declineLabel(words)} onPress={() => onReply(words)} />
        ))}
        <RingPill label="Back" onPress={() => setReplying(false)} />
      </RingPills>
    );
  }
  // An audio call passes no `onAudioOnly`, so that pill is left out.
  return (
    <RingPills>
      <RingPill label="Send a quick message" onPress={() => setReplying(true)} />
      {onAudioOnly && <RingPill label="Audio only" onPress={onAudioOnly} />}
    </RingPills>
  );
}

/**
 * A group puts the room in the title and the caller below; a call between two does the reverse.
 * Video from Ann in "Garden" gives the title "Ann" and "Video call · Garden" below it. An empty
 * room name is filtered out, so no dot is left dangling.
 */
function wordsFor({ mode, kind, name, roomName }: IncomingCall) {
  if (mode === 'group') {
    const calling = `${name} is calling everyone`;
    return {
      title: roomName,
      sub: `Group ${kind} call · ${calling}`,
      spoken: `Incoming group ${kind} call: ${roomName}. ${calling}.`,
    };
  }
  const what = kind === 'video' ? 'Video call' : 'Audio call';
  return {
    title: name,
    sub: [what, roomName].filter(Boolean).join(' · '),
    spoken: `Incoming ${kind} call: ${name}.`,
  };
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  shade: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  parts: { flex: 1 },
  gutter: { paddingHorizontal: space.gutter, paddingBottom: space[9] },
});
