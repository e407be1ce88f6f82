/*
 * Shows what one phone sends to another and offers ways to start or stop it. `relay.role` splits
 * the work: a host gets `HostRow`, a viewer gets `ViewerRow`. For a viewer, `useRelayView` further
 * tells a shared screen, which gets `ScreenControls`, from a sent player, which gets `Subtitles`.
 * `CantPlay` and `AskToSend` read the same `cantPlay` store from opposite sides: the first needs
 * `who` to be set, the second needs it empty. The Stop buttons end the relay with
 * `room.endRelay(true)`, and the rows go once the role changes.
 */
import { StyleSheet, View } from 'react-native';
import { RoomButton, TextAction } from '@/couples/kit/buttons';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { PlayPauseGlyph } from '../kit/buttons';
import { SubtitlePicker } from '../kit/choices';
import { ControlTile } from '../kit/tiles';
import { meshHostLine, meshOverLine } from '../rules/mesh';
import { controlsLive, controlsShown, shareControlsLine, SKIP_S } from '../rules/shareControls';
import { subOptions, subsLine } from '../rules/subtitleChoice';
import { forward, rewind } from './playControls';
import { Line, Note } from './texts';
import { useRelayView } from './useRelayView';
import { useIsTogether, useWatching } from './WatchContext';

/** Plays and pauses on the phone whose screen is on show. */
export function ScreenControls() {
  const { room } = useWatching();
  const { state, clock } = useStore(room.screen);
  const peer = useStore(room.peer);
  const mayControl = useStore(room.mayControl);
  // The hook may sit inside the condition because no return comes before it and no operand can
  // skip it.
  if (!useRelayView().isWatchingScreen) return null;
  const line = shareControlsLine(state, peer);
  // Two separate rules act on the state: `controlsShown` decides whether the tiles are drawn,
  // `controlsLive` whether they can be pressed. The line below depends on neither, so it can
  // explain the state to somebody who has no tiles.
  const disabled = !controlsLive(state);
  return (
    <>
      {clock && mayControl && controlsShown(state) && (
        <View style={styles.tiles}>
          <ControlTile
            icon={() => <PlayPauseGlyph playing={clock.playing} size={17} />}
            label={`${clock.playing ? 'Pause' : 'Play'} for ${peer}`}
            disabled={disabled}
            onPress={() => room.screenPress('toggle')}
          />
          <ControlTile
            icon={rewind}
            label={`Back ${SKIP_S}s`}
            disabled={disabled}
            onPress={() => room.screenPress('back')}
          />
          <ControlTile
            icon={forward}
            label={`Forward ${SKIP_S}s`}
            disabled={disabled}
            onPress={() => room.screenPress('forward')}
          />
        </View>
      )}
      {line && <Line spoken>{line}</Line>}
    </>
  );
}

/** The subtitles of the page whose picture another phone sends. */
export function Subtitles() {
  const { room } = useWatching();
  const { list, pick } = useStore(room.subtitles);
  const peer = useStore(room.peer);
  const { relay, isWatchingScreen } = useRelayView();
  // Needs a viewer, a sent player and a live picture. While the relay is still connecting, the
  // picker stays away.
  if (relay.role !== 'viewer' || isWatchingScreen || relay.phase !== 'live') return null;
  const line = subsLine(list, pick, peer);
  return (
    <View style={styles.subtitles}>
      <View aria-hidden>
        <Line quiet>Subtitles on this phone</Line>
      </View>
      <SubtitlePicker options={subOptions(list, peer)} value={pick} onChange={room.chooseSubs} />
      {line && <Line quiet>{line}</Line>}
    </View>
  );
}

/** What this phone sends, and to whom. */
export function HostRow() {
  const { room, circle } = useWatching();
  const peer = useStore(room.peer);
  const viewers = useStore(room.viewers);
  const sharing = useStore(room.sharing);
  // Past the role check below, `isSharingScreen` means exactly that `sharing` is not null. A host
  // who sends the player therefore has `hasSound` false and gets no mute action.
  const { relay, isSharingScreen } = useRelayView();
  if (relay.role !== 'host') return null;
  const { phase } = relay;
  const kind = isSharingScreen ? 'screen' : 'player';
  const hasSound = sharing?.hasSound ?? false;
  // A circle takes one line built from the viewers' names. A room for two names the peer and picks
  // its wording by what is sent.
  const line =
    circle !== null
      ? meshHostLine(viewers.names, kind, phase, hasSound)
      : isSharingScreen
        ? screenLine(peer, phase, hasSound)
        : playerLine(peer, phase);
  // Kept outside the note and drawn only when `meshOverLine` returns words, so it comes and goes
  // without changing the host's own line.
  const over = meshOverLine(viewers.over);
  return (
    <>
      <Note>
        <Line spoken>{line}</Line>
        <View style={styles.actions}>
          {sharing && hasSound && phase === 'live' && (
            <TextAction
              label={sharing.muted ? 'Unmute my sound' : 'Mute my sound'}
              onPress={() => room.setMuted(!sharing.muted)}
            />
          )}
          <TextAction label={isSharingScreen ? 'Stop sharing' : 'Stop sending'} onPress={() => room.endRelay(true)} />
        </View>
      </Note>
      {over && <Line spoken>{over}</Line>}
    </>
  );
}

type Phase = 'starting' | 'offered' | 'live';

const playerLine = (peer: string, phase: Phase) =>
  phase === 'live'
    ? `${peer} sees your player. Play, pause and skip work from both phones.`
    : `Sending your player to ${peer}…`;

/**
 * The two early returns leave only `live` for the rest, so a phase added to `Phase` would read as
 * live here unless it gets its own branch.
 */
function screenLine(peer: string, phase: Phase, hasSound: boolean): string {
  if (phase === 'starting') return `Allow it when Android asks, and your screen goes to ${peer}.`;
  if (phase === 'offered') return `Sharing your screen with ${peer}…`;
  const heard = hasSound ? ' and hears your phone through your microphone' : ', without sound';
  return `${peer} sees your screen in Watch${heard}. Open any app and play it there. Play and pause from their phone work on Watch's own player.`;
}

/** Whose picture this phone shows. */
export function ViewerRow() {
  const { room } = useWatching();
  const peer = useStore(room.peer);
  const { relay, isWatchingScreen } = useRelayView();
  if (relay.role !== 'viewer') return null;
  const what = isWatchingScreen ? 'screen' : 'player';
  // Used only once the phase is `live`; before that the row says it is connecting, with `what` as
  // the noun.
  const live = isWatchingScreen
    ? `${peer}'s screen, shared from their phone.`
    : `${peer}'s player, sent from their phone. Play, pause and skip reach them.`;
  return (
    <Note>
      <Line spoken>{relay.phase === 'live' ? live : `Connecting to ${peer}'s ${what}…`}</Line>
      <TextAction label="Stop" onPress={() => room.endRelay(true)} />
    </Note>
  );
}

/** Offers to show the film to somebody whose phone can't play it. */
export function CantPlay() {
  const { room, circle } = useWatching();
  const { who } = useStore(room.cantPlay);
  const opened = useStore(room.opened);
  const { video } = useStore(room.page);
  const partner = useStore(room.partner);
  const mayControl = useStore(room.mayControl);
  if (!who || !mayControl) return null;
  // `||` rather than `??`, so that an empty name also becomes "Someone". A room for two takes the
  // partner's name and ignores `who.name`.
  const name = circle !== null ? who.name || 'Someone' : partner;
  const whom = circle !== null ? 'everyone' : name;
  // The player can be sent only from a page in which a video was surely found; `video` must be
  // strictly true. For a YouTube film in a circle where Noor can't play, the button therefore
  // reads "Share my screen with everyone".
  const canSend = opened?.item.source === 'page' && video === true;
  return (
    <Note>
      <Line spoken>{`${name} can't play this on their phone.`}</Line>
      <RoomButton
        label={canSend ? `Send my player to ${whom}` : `Share my screen with ${whom}`}
        onPress={() => (canSend ? room.sendMyPlayer() : void room.shareScreen())}
      />
    </Note>
  );
}

export function RelayNote() {
  const { room } = useWatching();
  const note = useStore(room.relayNote);
  // Read before the early return to keep the hook order. It hides the suggestion to share the
  // screen when that is already happening.
  const { isSharingScreen } = useRelayView();
  if (!note) return null;
  return (
    <Note>
      <Line spoken>{note.text}</Line>
      {note.screenHelps && !isSharingScreen && (
        <RoomButton variant="quiet" label="Share my screen instead" onPress={() => void room.shareScreen()} />
      )}
    </Note>
  );
}

/** For whoever sees nothing while the others watch. */
export function AskToSend() {
  const { room, circle } = useWatching();
  const { who, asked } = useStore(room.cantPlay);
  const partner = useStore(room.partner);
  const here = useStore(room.here);
  const isTogether = useIsTogether();
  // At least one person here must be watching along. `some` is false for an empty list, so nobody
  // is asked when nobody is here, nor when all the others have `alone` set.
  if (!isTogether || who || !here.some(({ alone }) => !alone)) return null;
  const whom = circle !== null ? 'them' : partner;
  return (
    <TextAction
      label={asked ? `We asked ${whom} to send theirs` : `Not playing here? Ask ${whom} to send theirs`}
      disabled={asked}
      onPress={room.askToSend}
    />
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', gap: space.g6 },
  subtitles: { gap: space.g8 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.g18 },
});
