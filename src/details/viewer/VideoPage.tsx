/*
 * Shows one video page of the viewer: the video itself once its address is there, and until then
 * its still picture, with the load state on top if the page is in front. Dragging moves the whole
 * page through the shared drop value and may close it, while a tap is passed on to the viewer.
 */
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { forgetOnceClosed, notePlayed } from '@/rooms/files/playedVideos';
import { closingDrag, pageTap } from './pageGestures';
import { PageState } from './PageState';
import type { PageProps } from './PhotoPage';
import { signVideo } from './signVideo';
import { useViewerMedia } from './useViewerMedia';
import { VideoSurface } from './VideoSurface';

type Props = PageProps & {
  /** Only the page in front has a player. */
  playing: boolean;
  muted: boolean;
  onPlayer: (player: VideoPlayer, present: boolean) => void;
};

export function VideoPage({ item, isGone, width, height, drop, onClose, playing, muted, onTap, onPlayer }: Props) {
  // A page that isn't in front asks with a null path, so it loads no video and falls back to its
  // still.
  const { st, url, headers, loadFailed, retry } = useViewerMedia(playing ? item.path : null, isGone, signVideo);
  // The effect depends on this boolean and not on the address, so replacing one address with
  // another doesn't note the video as played again.
  const isShown = url !== null;
  useEffect(() => {
    if (!isShown) return;
    void notePlayed(item.id);
    // Returned, not called: React runs it when the video is no longer shown, the item changes or
    // the page unmounts.
    return forgetOnceClosed;
  }, [isShown, item.id]);
  // Loaded whether or not the page is in front, so a neighbour has a picture when it is swiped
  // into view.
  const still = useViewerMedia(item.thumbPath, isGone);
  // In a race the first gesture to activate cancels the other, so a drag doesn't also count as a
  // tap.
  const gesture = Gesture.Race(closingDrag(drop, 16, onClose), pageTap(onTap));
  const dropped = useAnimatedStyle(() => ({ transform: [{ translateY: drop.get() }] }));
  return (
    <GestureDetector gesture={gesture} touchAction="pan-x">
      <Animated.View style={[{ width, height }, dropped]}>
        {url ? (
          <VideoSurface
            uri={url}
            headers={headers}
            muted={muted}
            label={`Video from ${item.who}`}
            onError={loadFailed}
            onPlayer={onPlayer}
            style={StyleSheet.absoluteFill}
          />
        ) : (
          <>
            {still.url && (
              <MovingPicture
                uri={still.url}
                cacheKey={`media/${item.thumbPath}`}
                fit="contain"
                style={StyleSheet.absoluteFill}
              />
            )}
            {playing && <PageState st={st} kind="video" onRetry={retry} />}
          </>
        )}
      </Animated.View>
    </GestureDetector>
  );
}
