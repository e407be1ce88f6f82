/*
 * Hosts the viewer page in a web view and carries commands in and messages out. A command that
 * comes early waits in a ref until the page has loaded, then runs in the order it came. Messages
 * are passed on only if they come from the player page and can be read.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from '@/platform/screen/webView';
import type { WebViewHandle } from '@/platform/screen/webView.types';
import type { IceServer } from '@/platform/sound/webrtc.types';
import { fromPlayerPage, pickLoad, PLAYER_ORIGIN } from '../rules/pages';
import { readViewerMessage, viewerCommand, type ViewerMessage } from '../rules/relayMessages';
import type { ViewerHandle } from './player';
import { viewerPage } from './viewerPage';

type Props = {
  ref: Ref<ViewerHandle>;
  /** The page is made with the first of these. */
  ice: readonly IceServer[];
  onMessage: (message: ViewerMessage) => void;
};

/**
 * Only the newest are kept: after commands 1 to 5, the first is dropped and 2 to 5 wait.
 */
const MOST_WAITING = 4;

/** Shows the picture that another phone sends, filling its box. */
export function RelayViewer({ ref, ice, onMessage }: Props) {
  const view = useRef<WebViewHandle>(null);
  /** Commands that came before the page had loaded; null once it has. */
  const waiting = useRef<string[] | null>([]);
  // Kept in state because a new page object on a later render could load the viewer afresh.
  const [page] = useState(() => ({ html: viewerPage(ice), base: PLAYER_ORIGIN }));
  useImperativeHandle(
    ref,
    () => ({
      command(command) {
        const script = viewerCommand(command);
        if (waiting.current) waiting.current = [...waiting.current, script].slice(-MOST_WAITING);
        else view.current?.run(script);
      },
    }),
    [],
  );
  return (
    <WebView
      ref={view}
      page={page}
      onMessage={(text, from) => {
        const message = fromPlayerPage(from) ? readViewerMessage(text) : null;
        if (message) onMessage(message);
      }}
      mayLoad={(request) => request.topFrame && pickLoad(request) === 'load'}
      onLoaded={() => {
        const scripts = waiting.current ?? [];
        // Cleared before the scripts run, so that from here on `command` goes straight to the
        // view.
        waiting.current = null;
        for (const script of scripts) view.current?.run(script);
      }}
      scrolls={false}
      style={StyleSheet.absoluteFill}
    />
  );
}
