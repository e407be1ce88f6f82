/*
 * Chooses the one picture that fills the stage and draws title, time, people and reactions over
 * it. Stage makes the choice and passes shape and chrome to Framed, which listens to the
 * fast-changing stores, so the player inside is not drawn again with every change of position.
 * Sent and Player hand their refs and events to the room, which drives them from there. A page
 * opened by somebody else waits behind Consent until the user agrees.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import { RoomButton } from '@/couples/kit/buttons';
import { DEV2_COUPLES } from '@/design/tokens/dev2Colours';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { initialOf } from '@/design/type/initial';
import { screenReader } from '@/platform/keys/screenReader';
import { StreamView } from '@/platform/sound/StreamView';
import { createStore, useStore } from '@/store';
import { PageScroll } from '../kit/buttons';
import { ReactionLayer } from '../kit/reactions';
import { SubtitleCue } from '../kit/SubtitleCue';
import { WatchStage } from '../kit/WatchStage';
import { ItemPlayer } from '../players/ItemPlayer';
import { RelayViewer } from '../players/RelayViewer';
import type { Opened } from '../room/watchRoom';
import { clockOfSeconds } from '../rules/items';
import { showCue } from '../rules/subtitleChoice';
import { usePartnerCall, useSpeakerForCalls } from './usePartnerCall';
import { useRelayView } from './useRelayView';
import {
  useIsTogether,
  useMayAct,
  useSuccessor,
  useTitle,
  useToggle,
  useWatching,
  useWatchWords,
} from './WatchContext';

const PAGE = 0.8;
const UPRIGHT = 9 / 16;
const WIDE = 16 / 9;

/** What is watched: the partner's camera, another phone's picture, or a player of this phone's own. */
export function Stage() {
  const { room } = useWatching();
  const opened = useStore(room.opened);
  const isPlaying = useStore(room.playing);
  const { isViewer, isWatchingScreen } = useRelayView();
  const call = usePartnerCall();
  useSpeakerForCalls();
  // A camera picture comes before everything else: it takes the place of Sent or Player, which is
  // unmounted for as long as the picture is there.
  const camera = call?.picture ?? null;
  const isPage = opened?.item.source === 'page';
  // The chrome shows only while paused, never over a bare picture, and over a page only when
  // another phone sends it. A page in this phone's own player has to stay free to touch.
  const isBare = camera !== null || isWatchingScreen; // nothing that plays here
  // A camera or a shared screen is upright. A page is nearly square at 0.8 only in this phone's
  // own player; sent by another phone it arrives as a wide picture, like a film.
  const aspect = isBare ? UPRIGHT : isPage && !isViewer ? PAGE : WIDE;
  return (
    <View style={styles.wide}>
      <Framed aspect={aspect} showChrome={!isBare && !isPlaying && (isViewer || !isPage)}>
        {camera ? (
          <StreamView stream={camera} whole style={StyleSheet.absoluteFill} />
        ) : isViewer ? (
          <Sent />
        ) : (
          opened && <Player opened={opened} />
        )}
      </Framed>
    </View>
  );
}

/**
 * Stands in for the position while the chrome is hidden. Hooks cannot be skipped, so Framed
 * subscribes to this store, which does not change, and is spared a redraw at each step of the
 * film.
 */
const STILL = createStore(0);

/** The stage with what is told over it, which alone is drawn anew as the film stands and moves on. */
function Framed({ aspect, showChrome, children }: { aspect: number; showChrome: boolean; children: ReactNode }) {
  const { room, me, myName, circle } = useWatching();
  const opened = useStore(room.opened);
  const title = useTitle(opened?.item ?? null);
  const position = useStore(showChrome ? room.position : STILL);
  const duration = useStore(room.duration);
  // A stream without an end has an infinite duration. It gets "Live" for the time, and neither an
  // end nor a progress, which would always be 0.
  const isLive = duration === Infinity;
  const isReady = useStore(room.ready);
  const reactions = useStore(room.reactions);
  const here = useStore(room.here);
  const members = useStore(room.members);
  const partner = useStore(room.partner);
  // The newest reaction is the last of the list. Only one from somebody else is spoken, since the
  // user knows of their own.
  const newest = reactions.at(-1);
  const theirs = newest && !newest.mine ? `${newest.by || partner}: ${newest.e}` : null;
  // The id is among the dependencies so that the same reaction sent twice is announced twice,
  // although the text is equal. 'void' keeps the effect from returning a value, which React would
  // take for a cleanup.
  useEffect(() => void (theirs && screenReader.announce(theirs)), [theirs, newest?.id]);
  const isTogether = useIsTogether();
  const mayAct = useMayAct();
  const words = useWatchWords();
  const toggle = useToggle();
  // The play button comes with the chrome. If the user's own press has just paused the film, the
  // screen reader moves to it, because the button that was pressed is gone.
  const playButton = useSuccessor(showChrome);
  const other = members.find(({ userId }) => userId !== me);
  const myPhoto = usePersonPhoto(me);
  // In a circle there is no single partner to picture, so the hook is still called, but with null.
  const theirPhoto = usePersonPhoto(circle === null ? other?.userId : null);
  return (
    <WatchStage
      aspect={aspect}
      showChrome={showChrome}
      title={title ?? undefined}
      time={opened ? (isLive ? 'Live' : clockOfSeconds(position)) : undefined}
      end={duration === null || isLive ? undefined : clockOfSeconds(duration)}
      progress={duration && !isLive ? position / duration : null}
      together={isTogether && here.some(({ alone }) => !alone)}
      me={{ name: myName, uri: myPhoto }}
      partner={circle === null ? { name: partner, tone: other?.tone, uri: theirPhoto } : { name: circle }}
      onPlay={opened && mayAct ? toggle : undefined}
      playRef={playButton}
      playLabel={isReady ? (isTogether ? words.playFor(false) : 'Play') : 'Loading'}
      playDisabled={!isReady}
      overlay={<ReactionLayer items={reactions} partnerInitial={initialOf(partner)} />}
    >
      {children}
    </WatchStage>
  );
}

/** The picture that another phone sends, with the subtitles that this one wants. */
function Sent() {
  const { room } = useWatching();
  const ice = useStore(room.ice);
  // The cue arrives apart from the picture and is drawn here, so each phone follows its own pick.
  // A shared screen gets no cue.
  const { pick, cue } = useStore(room.subtitles);
  const { isWatchingScreen } = useRelayView();
  // The viewer needs the ice configuration to connect, so nothing is drawn before it is there.
  if (!ice) return null;
  return (
    <>
      <RelayViewer ref={room.takeViewer} ice={ice} onMessage={room.onViewer} />
      {!isWatchingScreen && showCue(pick, cue) && <SubtitleCue text={cue} />}
    </>
  );
}

function Player({ opened }: { opened: Opened }) {
  const { room } = useWatching();
  // The player is mounted for every kind of show; the kind only adds what lies over it, scroll
  // buttons for a page or the question for consent.
  const { show } = opened;
  return (
    <>
      <ItemPlayer ref={room.takePlayer} opened={opened} events={room.playerEvents} />
      {show.kind === 'page' && <PageScroll onScroll={room.pageControls.scroll} />}
      {show.kind === 'consent' && <Consent site={show.site} />}
    </>
  );
}

/** Somebody else has opened a page, which may be anything. */
function Consent({ site }: { site: string }) {
  const { room, circle } = useWatching();
  const partner = useStore(room.partner);
  return (
    <View style={styles.consent}>
      <DText s="body.sm" color={DEV2_COUPLES.videoText} aria-live="polite" style={styles.question}>
        {`${circle === null ? partner : 'Someone'} opened a page from ${site}. Open it here?`}
      </DText>
      <RoomButton label="Open page" onPress={room.openPage} />
    </View>
  );
}

/**
 * The negative margin cancels the gutter that RoomView puts around its content, so the stage
 * reaches both edges of the screen. Change the two together.
 */
const styles = StyleSheet.create({
  wide: { marginTop: space.g14, marginHorizontal: -space.gutter },
  consent: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g14,
    padding: space.gutter,
  },
  question: { textAlign: 'center' },
});
