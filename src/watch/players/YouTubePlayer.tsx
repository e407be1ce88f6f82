/*
 * Builds a player page around one video and connects it to the room: commands go in as scripts,
 * and messages from the page's own origin go to `hearVideo`. The video and its start are written
 * into the page once, so a different video needs a new mount.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { reported } from '@/backend/client/report';
import { links } from '@/platform/device/links';
import { WebView } from '@/platform/screen/webView';
import type { WebViewHandle } from '@/platform/screen/webView.types';
import { fromPlayerPage, pickLoad, PLAYER_ORIGIN } from '../rules/pages';
import type { PlayerEvents, PlayerHandle } from './player';
import { hearVideo } from './videoMessages';
import { videoHandle, videoPage } from './videoPage';

type Props = {
  ref: Ref<PlayerHandle>;
  videoId: string;
  /** Seconds. */
  start: number;
  events: PlayerEvents;
};

/** Plays a video of YouTube in a page of the app's own. */
export function YouTubePlayer({ ref, videoId, start, events }: Props) {
  const view = useRef<WebViewHandle>(null);
  const [page] = useState(() => ({ html: videoPage(videoId, start), base: PLAYER_ORIGIN }));
  // The view is looked up at each command, so the handle can be made once; a command without a
  // view does nothing.
  useImperativeHandle(ref, () => videoHandle((script) => view.current?.run(script)), []);
  return (
    <WebView
      ref={view}
      page={page}
      onMessage={(text, from) => fromPlayerPage(from) && hearVideo(text, events)}
      mayLoad={(request) => {
        // Only 'load' stays in this view. For 'open' the address goes to `links.open` and the view
        // itself is refused it.
        const what = pickLoad(request);
        if (what === 'open') links.open(request.url).catch(reported('watch.link'));
        return what === 'load';
      }}
      scrolls={false}
      style={StyleSheet.absoluteFill}
    />
  );
}
