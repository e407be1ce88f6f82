import { humanError } from '@/backend/client/humanError';
import type { PageEvents } from '../players/player';
import { restIntent } from '../rules/intent';
import { itemKey } from '../rules/items';
import { pageAskFor } from '../rules/pages';
import { sessionAt } from '../rules/places';
import { SCREEN_FID } from '../rules/relay';
import { watchWords } from '../rules/words';
import type { WatchItem } from '../watch';
import type { Acts, Core } from './core';
import type { Opened, WatchRoomActions } from './watchRoom';

/** Puts an item on the stage, once it is known how it can be shown. */
export function createOpening(room: Core) {
  const { roomId, me, calls, act, is } = room;
  let generation = 0;
  let isJoining = false;

  const words = () => watchWords(room.circle, room.partner.get());

  /** A shared screen goes on, whatever is opened beside it. */
  const isScreen = () => {
    const relay = room.relay.get();
    return act.isSharing() || (relay.role === 'viewer' && relay.fid === SCREEN_FID);
  };

  function open(item: WatchItem, at: number, mine = true) {
    if (!isScreen()) act.endRelay(true);
    const before = room.opened.get();
    const isAsked = before?.show.kind === 'consent' && itemKey(before.item) === itemKey(item);
    put(item, at, mine && !isAsked); // to take a page along into another mode is no consent to it
  }

  /** Opens an item, and leaves a picture from another phone alone: whoever has just come may get one already. */
  function put(item: WatchItem, at: number, mine: boolean, sinceMs = calls.serverNow()) {
    act.forgetFailures();
    const key = ++generation;
    Object.assign(is, { touched: false, playWhenReady: false, sample: null, lastApplyMs: Date.now() });
    is.openedMs = sinceMs;
    room.freshPage();
    room.ready.set(false);
    room.playing.set(false);
    room.position.set(at);
    room.duration.set(null);
    room.error.set(null);
    const show: Opened['show'] =
      item.source === 'youtube' ? { kind: 'youtube', videoId: item.videoId } : { kind: 'checking' };
    room.opened.set({ key, item, start: at, show });
    if (!item.title) act.lookUp(item);
    if (item.source !== 'youtube') void check(item, key, mine);
  }

  async function check(item: Extract<WatchItem, { url: string }>, key: number, mine: boolean) {
    const { url, source } = item;
    const answer = await calls.scanLink(url, roomId);
    const opened = room.opened.get();
    if (opened?.key !== key || is.isOver) return;
    const showAs = (show: Opened['show']) => room.opened.set({ ...opened, show });
    if (source === 'file' && answer.ok) return showAs({ kind: 'file', play: answer.play });
    if (source === 'page' && !answer.ok && answer.page) {
      const site = pageAskFor(url, mine);
      return showAs(site === null ? { kind: 'page', url } : { kind: 'consent', site });
    }
    room.opened.set(null);
    room.error.set(answer.ok ? 'This link changed. Paste it again.' : answer.message);
  }

  async function joinSession(): Promise<boolean> {
    if (isJoining) return false;
    isJoining = true;
    const before = room.opened.get();
    try {
      const [session] = await Promise.all([calls.readSession(roomId), calls.syncServerClock()]);
      const opened = room.opened.get();
      if (!session || is.isOver || !room.isTogether() || opened?.key !== before?.key) return false;
      if (opened && (itemKey(opened.item) === itemKey(session.item) || session.updatedAt <= is.openedMs)) return true;
      const at = sessionAt(session, calls.serverNow());
      put(session.item, at, session.updatedBy === me, session.updatedAt);
      if (is.intent.v === 0) act.setIntent(restIntent(at));
    } catch (error) {
      calls.report(error, 'watch.read');
      if (!room.opened.get()) room.error.set(humanError(error, words().cantStart));
    } finally {
      isJoining = false;
    }
    return false;
  }

  /** Opens what the room watched last, also for somebody who watches on their own. */
  async function begin() {
    try {
      const [session] = await Promise.all([calls.readSession(roomId), calls.syncServerClock()]);
      is.hasCome = true;
      if (!session || room.opened.get() || is.isOver) return;
      const at = sessionAt(session, calls.serverNow());
      put(session.item, at, session.updatedBy === me, session.updatedAt);
      if (is.intent.v === 0) act.setIntent(restIntent(at));
      if (at === 0) return;
      is.resumed = words().resumed(act.titleOf(session.item), at);
      room.notice.set(is.resumed);
    } catch (error) {
      calls.report(error, 'watch.read');
      room.error.set(humanError(error, words().cantStart));
    }
  }

  const pageEvents: Pick<PageEvents, 'onVideo' | 'onBack' | 'onAway' | 'onFailed'> = {
    onVideo(found) {
      if (found) is.noVideoSinceMs = null;
      else is.noVideoSinceMs ??= Date.now();
      if (room.page.get().video !== found) room.page.set({ ...room.page.get(), video: found });
    },
    onBack: (canGoBack) => room.page.set({ ...room.page.get(), canGoBack }),
    onAway: (away) => room.page.set({ ...room.page.get(), away }),
    onFailed: () => void (is.hasFailed = true),
  };

  const actions: Pick<WatchRoomActions, 'openPage' | 'pageControls'> = {
    openPage() {
      const opened = room.opened.get();
      if (opened?.show.kind !== 'consent' || opened.item.source !== 'page') return;
      room.opened.set({ ...opened, start: room.position.get(), show: { kind: 'page', url: opened.item.url } });
    },
    pageControls: {
      back: () => is.player?.back?.(),
      scroll: (direction) => is.player?.scroll?.(direction),
      leave(agreed) {
        const { away } = room.page.get();
        room.page.set({ ...room.page.get(), away: null });
        if (agreed && away !== null) is.player?.go?.(away);
      },
    },
  };

  Object.assign(act, { open, joinSession } satisfies Partial<Acts>);
  return { actions, pageEvents, begin };
}
