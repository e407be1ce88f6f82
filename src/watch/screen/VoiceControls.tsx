/*
 * Draws the tiles for voice, calls and screen sharing, with the strip of speakers and a hint
 * below. A call takes the voice tile's place with "Hang up", and adds a mute tile once it is
 * connected. Whether the strip is open is held by the caller, so that it survives a change of
 * segment. With nobody else in the room nothing is drawn.
 */
import type { Dispatch, SetStateAction } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import type { GameVoiceState } from '@/games/sessions/model/gameVoice';
import { voicePress } from '@/games/sessions/voice/VoicePill';
import { VoiceStrip } from '@/games/sessions/voice/VoiceStrip';
import { useStore } from '@/store';
import { IconHangUp, IconMic, IconMicOff, IconVideo } from '@/ui/dev2/icons';
import { Shield } from '@/ui/parts/Shield';
import { ControlTile } from '../kit/tiles';
import { inVoiceLabel } from '../rules/words';
import { Line } from './texts';
import { usePartnerCall } from './usePartnerCall';
import { useRelayView } from './useRelayView';
import { useWatching, useWatchWords } from './WatchContext';

export type WatchVoice = {
  voice: GameVoiceState;
  /** The strip of those who are in it. */
  isOpen: boolean;
  /**
   * A state setter and not a plain callback, because voicePress is given it as it is.
   */
  setOpen: Dispatch<SetStateAction<boolean>>;
};

/** Talks with the others over the film, and shows them this phone's screen. */
export function VoiceControls({ voice, isOpen, setOpen }: WatchVoice) {
  const { room, me, myName, circle } = useWatching();
  const isCircle = circle !== null;
  const members = useStore(room.members);
  const mayControl = useStore(room.mayControl);
  // The sharing tile stays for whoever is sharing, even if they lose control meanwhile, as they
  // could not stop otherwise.
  const { isSharingScreen, isWatchingScreen } = useRelayView();
  const words = useWatchWords();
  const call = usePartnerCall();
  const others = members.filter(({ userId }) => userId !== me);
  // The first of the others. In a room for two that is the partner; in a circle it mainly tells
  // that somebody is there. The hooks stand above the return because React needs them called in
  // the same order each time.
  const [partner] = others;
  if (!partner) return null;

  const nameIn = (userId: string) => others.find((member) => member.userId === userId)?.name || 'Someone';
  // In a circle everybody heard counts except the user. In a room for two only the partner's id
  // does, so any other id is dropped.
  const heard = isCircle ? voice.heard.filter((id) => id !== me) : voice.heard.filter((id) => id === partner.userId);
  const isLive = voice.status === 'live';
  // Tells who is already talking, but only while the user's own voice is off.
  const invitation = voice.status === 'off' ? inVoiceLabel(heard.map(nameIn)) : null;
  // Live voice reads "Hide voice" or "Voice is on", depending on the strip. Otherwise the
  // invitation comes first, and without one a room for two reads, say, "Talk to Noor".
  const voiceLabel = isLive
    ? isOpen
      ? 'Hide voice'
      : 'Voice is on'
    : (invitation ?? (isCircle ? words.talk : `Talk to ${partner.name}`));
  // False without a call and also while one is still connecting. It tells TypeScript as well that
  // the call exists, so the mute tile can use it unchecked.
  const isTalking = call?.isConnected === true;
  return (
    <>
      <View style={styles.row}>
        {call ? (
          <ControlTile icon={hangUp} label="Hang up" onPress={call.hangUp} />
        ) : (
          <ControlTile icon={microphone} label={voiceLabel} onPress={voicePress(voice, setOpen)} />
        )}
        {isTalking && (
          <ControlTile
            icon={call.isMuted ? crossed : microphone}
            label={call.isMuted ? 'Unmute' : 'Mute'}
            onPress={() => call.setMuted(!call.isMuted)}
          />
        )}
        {(mayControl || isSharingScreen) && (
          <ControlTile
            icon={camera}
            label={isSharingScreen ? 'Stop sharing' : 'Share my screen'}
            onPress={() => void room.shareScreen()}
          />
        )}
        <Shield key={String(isSharingScreen)} />
      </View>
      <VoiceStrip
        voice={voice}
        me={me}
        nameOf={(id) => (id === me ? myName : nameIn(id))}
        open={isOpen}
        onClose={() => setOpen(false)}
        bare
      />
      {mayControl && !isSharingScreen && !isWatchingScreen && (
        <Line spoken={isTalking} quiet={!isTalking}>
          {isTalking ? `Talking with ${partner.name}` : words.shareHint}
        </Line>
      )}
    </>
  );
}

/**
 * The icons are functions because the tile decides on the colour. Outside the component they stay
 * the same from one drawing to the next.
 */
const hangUp = (colour: string) => <IconHangUp size={19} color={colour} />;
const microphone = (colour: string) => <IconMic size={17} color={colour} />;
const crossed = (colour: string) => <IconMicOff size={17} color={colour} />;
const camera = (colour: string) => <IconVideo size={17} color={colour} />;

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: space.g6 } });
