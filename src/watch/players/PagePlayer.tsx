/*
 * Shows a page in a web view and hands its events to the object that `followPage` makes, which
 * also supplies the handle for the room. That object is made once per mount, so another page needs
 * a new mount, which the `key` in ItemPlayer brings about.
 */
import { type Ref, useEffect, useImperativeHandle, useState } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from '@/platform/screen/webView';
import { PAGE_GUARD } from '../rules/pages';
import { followPage } from './page';
import type { PageEvents, PlayerEvents, PlayerHandle } from './player';
import { PAGE_SCRIPT } from './inPage/pageScript';

type Props = {
  ref: Ref<PlayerHandle>;
  url: string;
  /** Seconds. */
  start: number;
  events: PlayerEvents & PageEvents;
};

/**
 * The guard comes first, so it has run before the page script starts. The script is passed again
 * as `loadedScript`.
 */
const FIRST_SCRIPT = `${PAGE_GUARD}\n${PAGE_SCRIPT}`;

/** Shows a web page and plays the video in it. */
export function PagePlayer({ ref, url, start, events }: Props) {
  const [page] = useState(() => followPage({ url, start, events }));
  useImperativeHandle(ref, () => page.handle, [page]);
  // Does nothing on mounting: `letGo` is returned as the clean-up and runs when the player goes.
  useEffect(() => page.letGo, [page]);
  return (
    <WebView
      ref={page.takeView}
      page={page.source}
      firstScript={FIRST_SCRIPT}
      loadedScript={PAGE_SCRIPT}
      onMessage={page.onMessage}
      mayLoad={page.mayLoad}
      onLoaded={page.onLoaded}
      onHttpError={page.onHttpError}
      onHistory={events.onBack}
      isPrivate
      nativeID="velmora-adguard"
      style={styles.paper}
    />
  );
}

/** Pages that name no ground of their own are written for a white one. */
const styles = StyleSheet.create({ paper: { ...StyleSheet.absoluteFill, backgroundColor: 'white' } });
