/*
 * Draws the controls for playing: skip, heart and sync tiles, the line about who may control, and
 * a pause action. Whether the reactions are open is held by the parent, which passes `isReacting`
 * and is told through `onReact`; the heart and the reaction row both send through `room.react`.
 * The two icon helpers are exported because the controls for a shared screen draw the same tiles.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { TextAction } from '@/couples/kit/buttons';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { IconForward, IconHeartSmall, IconRewind, IconSync } from '@/ui/classic/icons';
import { ReactionRow } from '../kit/reactions';
import { ControlTile } from '../kit/tiles';
import { SKIP_S } from '../rules/shareControls';
import { REACTIONS } from '../watchEvent';
import { Line } from './texts';
import { useControlLine } from './useControlLine';
import { useIsTogether, useMayAct, useSuccessor, useToggle, useWatching, useWatchWords } from './WatchContext';
import { useRelayView } from './useRelayView';

type TilesProps = {
  /** The reactions show. */
  isReacting: boolean;
  onReact: () => void;
};

/** Moves the film, and sends a heart. */
export function PlayTiles({ isReacting, onReact }: TilesProps) {
  const { room } = useWatching();
  const { isWatchingScreen } = useRelayView();
  const mayControl = useStore(room.mayControl);
  const isTogether = useIsTogether();
  const mayAct = useMayAct();
  // An infinite duration stands for a live stream: there is nothing to skip through, and Sync is
  // disabled too.
  const isLive = useStore(room.duration) === Infinity;
  const { fontScale, width } = useWindowDimensions();
  const [heart] = REACTIONS;
  // This is `false` when skipping isn't possible, so the narrow layout tests it before drawing a
  // row that would otherwise be empty.
  const skips = mayAct && !isWatchingScreen && !isLive && (
    <>
      <ControlTile icon={rewind} label={`Back ${SKIP_S}s`} onPress={() => room.skip(-SKIP_S)} />
      <ControlTile icon={forward} label={`Forward ${SKIP_S}s`} onPress={() => room.skip(SKIP_S)} />
    </>
  );
  const others = (
    <>
      <ControlTile
        icon={(colour) => <IconHeartSmall size={17} color={colour} />}
        label="React"
        onPress={() => {
          // The heart goes out on this press already, before the parent hears of it; the row
          // offers the whole list afterwards.
          room.react(heart);
          onReact();
        }}
      />
      <ControlTile
        icon={(colour) => <IconSync size={17} color={colour} />}
        label="Sync"
        disabled={!isTogether || !mayControl || isLive}
        onPress={room.resync}
      />
    </>
  );
  // A width of 360 at font scale 1 gives two rows, 400 at scale 1 gives one, and 400 at scale 1.2
  // gives two again.
  const isNarrow = fontScale > 1 || width < 380; // four labels in a row would break
  return (
    <>
      {isNarrow && skips && <View style={styles.row}>{skips}</View>}
      <View style={styles.row}>
        {!isNarrow && skips}
        {others}
      </View>
      {isReacting && <ReactionRow items={REACTIONS} onPick={room.react} />}
    </>
  );
}

export const rewind = (colour: string) => <IconRewind size={17} color={colour} />;
export const forward = (colour: string) => <IconForward size={17} color={colour} />;

export function ControlLine() {
  const line = useControlLine();
  return line && <Line spoken>{line}</Line>;
}

/** While a film plays, its stage has no button of its own. */
export function PauseAction() {
  const { room } = useWatching();
  const isPlaying = useStore(room.playing);
  const isReady = useStore(room.ready);
  const { playFor } = useWatchWords();
  const isTogether = useIsTogether();
  // `useMayAct` stands on the left so that it runs on every render; after `isPlaying &&` it would
  // be skipped during a pause.
  const isThere = useMayAct() && isPlaying;
  const button = useSuccessor(isThere);
  const toggle = useToggle();
  if (!isThere) return null;
  const label = isTogether ? playFor(true) : 'Pause';
  return <TextAction ref={button} label={label} disabled={!isReady} onPress={toggle} />;
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: space.g6 } });
