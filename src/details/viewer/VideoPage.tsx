import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { MovingPicture } from '@/platform/movingPicture';
import type { VideoPlayer } from '@/platform/video.types';
import { closingDrag, pageTap } from './pageGestures';
import { PageState } from './PageState';
import type { PageProps } from './PhotoPage';
import { useViewerMedia } from './useViewerMedia';
import { VideoSurface } from './VideoSurface';

type Props = PageProps & {
  /** Only the page in front has a player. */
  playing: boolean;
  muted: boolean;
  onPlayer: (player: VideoPlayer, present: boolean) => void;
};

export function VideoPage({ item, isGone, width, height, drop, onClose, playing, muted, onTap, onPlayer }: Props) {
  const { st, url, loadFailed, retry } = useViewerMedia(playing ? item.path : null, isGone);
  const still = useViewerMedia(item.thumbPath, isGone);
  const gesture = Gesture.Race(closingDrag(drop, 16, onClose), pageTap(onTap));
  const dropped = useAnimatedStyle(() => ({ transform: [{ translateY: drop.get() }] }));
  return (
    <GestureDetector gesture={gesture} touchAction="pan-x">
      <Animated.View style={[{ width, height }, dropped]}>
        {url ? (
          <VideoSurface
            uri={url}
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
