/*
 * Mounts the app's ItemPlayer in a bare page, with a RelayViewer beside it when asked, and logs
 * what both tell, so that a test can drive them through globalThis.filmPlayer. open() has to come
 * first, because the log that states(), at() and passOn() read has no lists before it. For a
 * relay, view() follows, and passOn() is called until it returns true.
 */
import { createRef } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { ItemPlayer } from '@/watch/players/ItemPlayer';
import type { PageEvents, PlayerEvents, PlayerHandle, ViewerHandle } from '@/watch/players/player';
import { RelayViewer } from '@/watch/players/RelayViewer';
import type { ViewerMessage } from '@/watch/rules/relayMessages';
import type { Opened } from '@/watch/room/watchRoom';

type Events = PlayerEvents & PageEvents;
type Told = { [Name in keyof Events]: Parameters<Events[Name]>[] };

const box = document.body.appendChild(document.createElement('div'));
const [stage, other] = [0, 1].map(() => {
  const element = box.appendChild(document.createElement('div'));
  element.style.cssText = 'position:relative;width:390px;height:300px;display:flex';
  return createRoot(element);
});

/** The app's players alone, and what they tell. */
const filmPlayer = {
  ref: createRef<PlayerHandle>(),
  viewer: createRef<ViewerHandle>(),
  told: {} as Told,
  shown: [] as ViewerMessage[],
  open(show: Opened['show'], start = 0) {
    const told: Told = {
      onReady: [],
      onState: [],
      onTime: [],
      onError: [],
      onEnd: [],
      onVideo: [],
      onBack: [],
      onAway: [],
      onRelay: [],
      onSubs: [],
      onFailed: [],
    };
    const events = Object.fromEntries(
      Object.entries(told).map(([name, list]) => [name, (...values: never) => void list.push(values)]),
    ) as Events;
    // Swapped before the render, so that what the player tells while it mounts is kept. Handlers
    // of an earlier opening hold on to their own lists and can't write into this one.
    filmPlayer.told = told;
    const item = { source: 'youtube', videoId: '', url: null, title: null } as const;
    const opened: Opened = { key: Math.random(), item, start, show };
    flushSync(() => stage?.render(<ItemPlayer ref={filmPlayer.ref} opened={opened} events={events} />));
  },
  /** Shows in a second player what the first one sends. */
  view() {
    flushSync(() =>
      other?.render(
        <RelayViewer ref={filmPlayer.viewer} ice={[]} onMessage={(message) => void filmPlayer.shown.push(message)} />,
      ),
    );
  },
  /** Carries the offer of the one to the other, and the answer back. Says whether both were there. */
  passOn() {
    // Until an answer is in shown, each call gives the viewer the offer again; after that, each
    // call hands over the answer. open() doesn't empty shown, so an earlier answer still counts.
    const offer = filmPlayer.told.onRelay.flat().find((message) => message.op === 'offer');
    const answer = filmPlayer.shown.find((message) => message.op === 'answer');
    if (offer && !answer) filmPlayer.viewer.current?.command(offer);
    if (answer) filmPlayer.ref.current?.relay?.(answer);
    return answer !== undefined;
  },
  states: () => filmPlayer.told.onState.map(([state]) => state),
  // -1 means that no time has been told yet, as against a told 0.
  at: () => Number(filmPlayer.told.onTime.at(-1)?.[0] ?? -1),
};

globalThis.filmPlayer = filmPlayer;

export type FilmPlayer = typeof filmPlayer;
