/*
 * Sets up the viewer in fixed states to be looked at without a backend. `Shown` puts drawn
 * pictures into the store of signed addresses and leaves the other files to a chosen answer: one
 * that never comes, one that fails, or an empty one. `Bars` skips the viewer and draws the bars by
 * themselves over stubbed players.
 */
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addresses } from '@/backend/media/signedAddresses';
import type { ViewerItem } from '@/conversation/attach/viewerHandoff';
import { NotHere } from '@/ui/routeStates';
import { DarkStage } from '@/design/theme/stages';
import type { VideoPlayer } from '@/platform/pictures/video.types';
import { InfoStage, maximiliana } from '../info/info.fake';
import { BottomBar, ErrorLine, TopBar } from './bars';
import { Viewer } from './Viewer';

const nothing = () => {};
/**
 * Stays pending for good, which holds a page in its loading state.
 */
const never = () => new Promise(nothing);
/**
 * A function, so that each request gets a rejection of its own and none exists before somebody
 * asks.
 */
const failing = () => Promise.reject(new Error('broken'));

/**
 * The path serves as the id too, so paths within one list must differ.
 */
const item = (kind: ViewerItem['kind'], path: string): ViewerItem => ({
  id: path,
  kind,
  path,
  thumbPath: kind === 'video' ? 'wide' : null,
  who: maximiliana.name,
  createdAt: '2026-03-07T14:30:00Z',
});

/**
 * The encoding is needed because a bare "#" in the colours would end the data address there. The
 * circle's radius is a fifth of the shorter side: 160 for 1200 by 800.
 */
const drawn = (width: number, height: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%"
     fill="#7db7e8"/><circle cx="50%" cy="40%" r="${Math.min(width, height) / 5}" fill="#fff3b0"/></svg>`,
  )}`;

type Shown = { items: ViewerItem[]; media?: () => unknown };

/** The addresses of "wide" and "tall" are known, and any other file gets the answer `media`. */
function Shown({ items, media = never }: Shown) {
  // A state initialiser runs during the first render, before the viewer below it renders and looks
  // for addresses. An effect would come too late for that.
  useState(() => {
    // Half an hour from now, in milliseconds.
    const until = Date.now() + 1_800_000;
    addresses.get().signed.set('media/wide', { url: drawn(1200, 800), until });
    addresses.get().signed.set('media/tall', { url: drawn(800, 2400), until });
  });
  return (
    <InfoStage answers={{ media }}>
      <DarkStage>
        <Viewer items={items} start={0} gone={new Set()} />
      </DarkStage>
    </InfoStage>
  );
}

export const Wide = () => <Shown items={[item('photo', 'wide')]} />;
export const Tall = () => <Shown items={[item('photo', 'tall'), item('photo', 'wide')]} />;
export const Loading = () => <Shown items={[item('photo', 'slow')]} />;
export const Failed = () => <Shown items={[item('photo', 'lost')]} media={failing} />;
export const Refused = () => <Shown items={[item('photo', 'gone')]} media={() => []} />;
export const VideoFailed = () => <Shown items={[item('video', 'lost')]} media={failing} />;
export const NothingHandedOver = () => <NotHere title="Photos and videos" />;

/**
 * Has just what the controls touch while they are drawn. The cast hides that `seek`, `play` and
 * the rest are missing, so these bars are for looking at, not for pressing.
 */
const player = (position: number, duration: number, playing: boolean) =>
  ({ position, duration, playing, setRate: nothing, listen: () => nothing }) as unknown as VideoPlayer;

const top: ComponentProps<typeof TopBar> = {
  item: item('video', 'film'),
  place: '12 of 345',
  muted: true,
  running: 'save',
  onMute: nothing,
  onAct: nothing,
  onClose: nothing,
};

/**
 * The three players stand for nothing loaded yet, 1:23 of 2:34, and 1:07:05 of 2:02:02, which
 * shows how the times fit once hours appear. Their durations double as keys and so must differ.
 */
export const Bars = () => (
  <DarkStage>
    <View style={[StyleSheet.absoluteFill, { backgroundColor: '#17121a' }]} />
    <View style={{ height: 160 }}>
      <TopBar {...top} />
      <ErrorLine>Allow Velmora to save to your phone, then try again.</ErrorLine>
    </View>
    {[player(0, 0, false), player(83, 154, true), player(4_025, 7_322, false)].map((one) => (
      <View key={one.duration} style={{ height: 80 }}>
        <BottomBar player={one} />
      </View>
    ))}
  </DarkStage>
);
