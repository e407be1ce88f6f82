/*
 * Draws nothing, and carries what only React knows to the phone bridge: the path, the theme's
 * colours, the accent and whether the app is in its small window. One effect passes each change
 * on, the other starts the bridge and stops it on unmount.
 */
import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTheme } from '@/design/theme/ThemeContext';
import { accentInk } from '@/design/tokens/accents';
import { useStore } from '@/store';
import { useCalls } from '../CallContext';
import { useAuraAccent } from '../kit/useAuraAccent';
import { useInPictureInPicture } from '../phone/useInPictureInPicture';
import { isCallScreen } from './hasStrip';
import { createPhoneBridge } from './phoneBridge';

export default function WindowBridge() {
  const calls = useCalls();
  const { c } = useTheme();
  const accent = useAuraAccent(useStore(calls.target)?.id);
  const isCallShown = isCallScreen(usePathname());
  const isInWindow = useInPictureInPicture();
  // Made once and kept, as the bridge remembers what it has told the phone.
  const [bridge] = useState(() => createPhoneBridge(calls));
  const colour = accent ? accentInk(accent, 'light').base : undefined;
  const [clockColour, pageColour] = [c.gold, c['bg.page']];
  useEffect(() => {
    bridge.show({ isInWindow, isCallShown, colour, clockColour, pageColour });
  }, [bridge, isInWindow, isCallShown, colour, clockColour, pageColour]);
  useEffect(() => bridge.start(), [bridge]);
  return null;
}
