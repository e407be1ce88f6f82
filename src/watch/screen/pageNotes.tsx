/*
 * Tells the user about the page or video that is open and lets them answer for it. `SupportLine`
 * covers items that are not pages, and `PageLine` covers pages. `PageLine` doesn't check the
 * source itself, so whoever mounts it decides when a page is open. What they show comes from the
 * room's stores, and presses go back through `room.pageControls` or `room.shareScreen`.
 */
import { StyleSheet, View } from 'react-native';
import { TextAction } from '@/couples/kit/buttons';
import { space } from '@/design/tokens/dev2Scales';
import { useStore } from '@/store';
import { addressOf, withoutWww } from '../rules/items';
import { supportLine, watchSupport } from '../rules/places';
import { Line, Note } from './texts';
import { useRelayView } from './useRelayView';
import { useIsTogether, useMayAct, useWatching, useWatchWords } from './WatchContext';

/** Asks whether a page may go to another site. */
export function PageAway() {
  const { room } = useWatching();
  const { away } = useStore(room.page);
  if (away === null) return null;
  // An address that gives no host name still gets a question, worded with "another site".
  const host = addressOf(away)?.hostname;
  return (
    <Note>
      <Line spoken>{`This page wants to open ${host ? withoutWww(host) : 'another site'}.`}</Line>
      <View style={styles.actions}>
        <TextAction label="Open it" onPress={() => room.pageControls.leave(true)} />
        <TextAction label="Stay" onPress={() => room.pageControls.leave(false)} />
      </View>
    </Note>
  );
}

/** How well a video or a file is kept in step. */
export function SupportLine() {
  const { room, circle } = useWatching();
  const opened = useStore(room.opened);
  const isReady = useStore(room.ready);
  // `useIsTogether` has to stay first in this condition. Behind another `||` operand it would be
  // skipped on some renders, and React needs the same hooks in the same order each time.
  if (!useIsTogether() || !isReady || !opened || opened.item.source === 'page') return null;
  const support = watchSupport(opened.item, { video: null });
  return <Line quiet>{supportLine(support, circle !== null ? 'everyone' : 'both of you')}</Line>;
}

/** What can be done with the page that is open. */
export function PageLine() {
  const { room, circle } = useWatching();
  const { video, canGoBack } = useStore(room.page);
  const mayControl = useStore(room.mayControl);
  const words = useWatchWords();
  const isTogether = useIsTogether();
  const mayAct = useMayAct();
  const { relay } = useRelayView();
  // `video` has three outcomes: strictly false means that none was found, a truthy value that one
  // is there, and anything else still asks the user to press play.
  const hasNone = video === false;
  const none = isTogether
    ? supportLine('none', circle !== null ? 'everyone' : 'both of you')
    : "Can't find a video on this page. It still plays here.";
  return (
    <>
      {canGoBack && mayAct && <TextAction label="Back" onPress={room.pageControls.back} />}
      <Line quiet>{hasNone ? none : video ? words.pageSynced : 'Press play on the video in the page.'}</Line>
      {hasNone && isTogether && mayControl && relay.role === 'off' && (
        <TextAction label="Share my screen" onPress={() => void room.shareScreen()} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: space.g18 },
});
