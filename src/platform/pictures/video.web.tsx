import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import { elementPlayer } from '../browser/elementPlayer';
import type { CreateVideoPlayer, ForgetVideos, VideoPlayer, VideoViewProps } from './video.types';

const elements = new WeakMap<VideoPlayer, HTMLVideoElement>();

/** A browser keeps videos itself, under addresses that soon lead nowhere. */
export const forgetVideos: ForgetVideos = async () => {};

export const createVideoPlayer: CreateVideoPlayer = (source, options) => {
  const element = document.createElement('video');
  element.playsInline = true;
  const player = elementPlayer(element, source, options);
  elements.set(player, element);
  return player;
};

/** Shows the player's own element. A browser pauses a video that leaves the page. */
export function VideoView({ player, label, fit = 'contain', controls = false, style }: VideoViewProps) {
  const box = useRef<View>(null);
  useEffect(() => {
    const element = elements.get(player);
    // In a browser a view is an element.
    (box.current as unknown as HTMLElement | null)?.append(element ?? '');
    return () => element?.remove();
  }, [player]);
  useEffect(() => {
    const element = elements.get(player);
    if (!element) return;
    element.ariaLabel = label;
    Object.assign(element.style, { width: '100%', height: '100%', objectFit: fit });
  }, [player, label, fit]);
  useEffect(() => {
    const element = elements.get(player);
    if (!element) return;
    // A phone's controls soon go by themselves. A browser's stay over a paused video, and over the app's words.
    let hiding: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      clearTimeout(hiding);
      // Their slider pauses the video for as long as it is dragged, and would be gone under the finger.
      const isDragged = element.controls && element.paused && element.seeking && element.matches(':hover');
      if (isDragged) return void (hiding = setTimeout(look, 1_500));
      element.controls = controls && (!element.paused || document.fullscreenElement === element);
    };
    look();
    const stop = new AbortController();
    for (const event of ['play', 'pause', 'seeking', 'fullscreenchange']) {
      element.addEventListener(event, look, { signal: stop.signal });
    }
    return () => {
      clearTimeout(hiding);
      stop.abort();
    };
  }, [player, controls]);
  return <View ref={box} style={[{ overflow: 'hidden' }, style]} />;
}
