/*
 * Lays out the handed-over photos and videos as pages, with bars, an error line and a toast over
 * them. The index, the bars, the sound setting and the front video's player are held here, so
 * pages and bars work from the same state. The pager reports where it came to rest, which moves
 * the index, brings the bars back and clears the error. A video page passes its player up, and the
 * bottom bar then steers that same player.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { useToast } from '@/conversation/overlays/useToast';
import { control, space } from '@/design/tokens/sizes';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { useBack } from '@/ui/back';
import { BottomBar, ErrorLine, TopBar } from './bars';
import { Ground } from './Ground';
import { Pager } from './Pager';
import { PhotoPage } from './PhotoPage';
import { useSaveAndShare } from './useSaveAndShare';
import { VideoPage } from './VideoPage';

const TOAST_MS = 2_400;

type Props = {
  items: readonly ViewerItem[];
  start: number;
  /** The messages that were taken back meanwhile. */
  gone: ReadonlySet<string>;
};

/** A page for each photo and video, and over them what can be done with the one in front. */
export function Viewer({ items, start, gone }: Props) {
  const { width, height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const close = useBack().go;
  const [index, setIndex] = useState(start);
  const [hasBars, setBars] = useState(true);
  const [muted, setMuted] = useState(false);
  const [player, setPlayer] = useState<VideoPlayer | null>(null);
  // A `start` outside the list falls back to the first item, so this is undefined only for an
  // empty list.
  const current = items[index] ?? items[0];
  // Null until the page in front has reported its player, even when the bars are showing.
  const controlled = hasBars && current?.kind === 'video' ? player : null;
  // While the video controls are up, the toast sits one touch height higher to clear them.
  const toast = useToast({ bottom: bottom + space[13] + (controlled ? control.touchMin : 0) }, TOAST_MS);
  const { running, error, act, clearError } = useSaveAndShare(toast.show);
  const drop = useSharedValue(0);

  // Settling back on the same page changes nothing, so bars that were tapped away stay away.
  function rest(next: number) {
    if (next === index || !items[next]) return;
    setIndex(next);
    setBars(true);
    clearError();
  }

  // This has to stay below the hooks, which React needs to run in the same order at each render.
  if (!current) return null;
  const page = { width, height, drop, onClose: close, onTap: () => setBars((on) => !on) };
  // A new width, as after a rotation, remounts the pager through its key, and `start={index}`
  // reopens it at the same page. When a page reports that its player goes, the state is cleared
  // only if it still holds that player, since the next page may have reported its own first.
  return (
    <View style={styles.whole}>
      <Ground drop={drop} />
      <Pager key={width} items={items} start={index} width={width} onRest={rest}>
        {(item, onZoom) =>
          item.kind === 'photo' ? (
            <PhotoPage {...page} item={item} isGone={gone.has(item.id)} onZoom={onZoom} />
          ) : (
            <VideoPage
              {...page}
              item={item}
              isGone={gone.has(item.id)}
              playing={item === current}
              muted={muted}
              onPlayer={(one, present) => setPlayer((last) => (present ? one : last === one ? null : last))}
            />
          )
        }
      </Pager>
      {hasBars && (
        <TopBar
          item={current}
          place={items.length > 1 ? `${index + 1} of ${items.length}` : null}
          muted={muted}
          onMute={() => setMuted(!muted)}
          running={running}
          onAct={(kind) => void act(kind, current)}
          onClose={close}
        />
      )}
      <ErrorLine>{error}</ErrorLine>
      {controlled && <BottomBar player={controlled} />}
      {toast.toast}
    </View>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
