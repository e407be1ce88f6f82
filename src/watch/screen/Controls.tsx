/*
 * Lays out, in one fixed order, what stands below the stage, and mounts the occasional parts by
 * what is opened and by how it reaches this phone. Only the play tiles and the voice controls are
 * given props, because their state lives with the caller and outlasts this column.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { AwayPrompt, HereLine, LoadOffer, Notices, ResumeOffer } from './offers';
import { PageAway, PageLine, SupportLine } from './pageNotes';
import { ControlLine, PauseAction, PlayTiles } from './playControls';
import { AskToSend, CantPlay, HostRow, RelayNote, ScreenControls, Subtitles, ViewerRow } from './relayNotes';
import { useRelayView } from './useRelayView';
import { VoiceControls, type WatchVoice } from './VoiceControls';
import { useIsTogether, useWatching } from './WatchContext';

/**
 * Whatever PlayTiles requires is required here too, so a prop added there has to be supplied by
 * RoomView.
 */
type Props = ComponentProps<typeof PlayTiles> & { voice: WatchVoice };

/** Everything under the stage that belongs to what is watched. Most of it shows only now and then. */
export function Controls({ voice, ...reacting }: Props) {
  const { room } = useWatching();
  const opened = useStore(room.opened);
  const isTogether = useIsTogether();
  const { relay } = useRelayView();
  const isApart = isTogether && relay.role === 'off'; // each phone has a player of its own
  // Goes by how the item is shown, so while the stage still asks for consent (kind 'consent') the
  // page parts stay away. With nothing opened it is false.
  const isPage = opened?.show.kind === 'page';
  return (
    <View style={styles.controls}>
      <ScreenControls />
      <Subtitles />
      {opened && <PlayTiles {...reacting} />}
      <ControlLine />
      <VoiceControls {...voice} />
      {isPage && <PageAway />}
      <SupportLine />
      {isPage && <PageLine />}
      <HostRow />
      <ViewerRow />
      {opened && isApart && <CantPlay />}
      <RelayNote />
      {opened && isApart && <AskToSend />}
      {opened && <PauseAction />}
      <HereLine />
      <AwayPrompt />
      <LoadOffer />
      <Notices />
      <ResumeOffer />
    </View>
  );
}

const styles = StyleSheet.create({ controls: { gap: space.g12, marginTop: space.g12 } });
