/*
 * Joins the banner's state, which lives outside React, to the panel that draws it. The component
 * makes that state from the real calls, listens from mount to unmount, and draws nothing while
 * there is none to show.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { report } from '@/backend/client/report';
import { isInFront } from '@/platform/background/foreground';
import { useLight } from '@/presence/LightContext';
import { useStore } from '@/store';
import { useGoTo } from '@/ui/flows/useGoTo';
import { describeItem } from '../data/links';
import { watchLine } from '../data/watchLine';
import { watchOpenFor } from '../openWatch';
import { BannerPanel } from './BannerPanel';
import { type BannerCalls, createBanner } from './createBanner';

const bannerCalls: BannerCalls = { watchLine, describeItem, isInFront, watchOpenFor, report };

/** Tells what the partner has started, for a while, over the top of whatever screen shows. */
export function Banner({ roomId, me }: { roomId: string; me: string }) {
  const goTo = useGoTo();
  const light = useLight();
  // Reads the light of the latest render, without starting the line anew when it changes.
  const isDark = useEffectEvent(() => light.isDark());
  // Made on the first render only, so another room or user needs a fresh mount.
  const [banner] = useState(() => createBanner({ roomId, me }, bannerCalls));
  useEffect(() => banner.start(() => isDark()), [banner]);
  const shown = useStore(banner.shown);
  return (
    shown && (
      <BannerPanel
        banner={shown}
        onJoin={() => {
          banner.take();
          goTo({ pathname: '/couples', params: { place: 'watch' } });
        }}
        onDismiss={banner.dismiss}
      />
    )
  );
}
