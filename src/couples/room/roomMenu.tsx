/*
 * Builds the six entries of the home's menu, their icons alike in size and accent colour. Two of
 * them hand a place to the caller's `onPlace`; the others navigate to routes of their own, and
 * only the search takes the room's id along.
 */
import { router } from 'expo-router';
import { useDev2 } from '@/design/theme/Dev2Scope';

import { IconCalendar, IconSearch } from '@/ui/classic/icons';
import { IconCamera, IconGear, IconHeart, IconStar } from '@/ui/dev2/icons';
import { accentInk } from '../kit/couplesInk';
import type { RoomMenuItem } from '../kit/headerButtons';
import type { PlaceKey } from '../kit/places';

/** Where the menu of the couple's home leads. */
export function useRoomMenu(roomId: string, onPlace: (place: PlaceKey) => void): RoomMenuItem[] {
  // The colour comes from the theme through a hook, so the list has to be built while rendering,
  // not in a press handler.
  const color = accentInk(useDev2());
  const look = { size: 18, color };
  return [
    {
      key: 'search',
      title: 'Search this chat',
      icon: <IconSearch {...look} />,
      onPress: () => router.navigate({ pathname: '/chat-search/[id]', params: { id: roomId } }),
    },
    {
      key: 'starred',
      title: 'Starred messages',
      icon: <IconStar {...look} />,
      onPress: () => router.navigate('/starred'),
    },
    { key: 'memories', title: 'Memories', icon: <IconCamera {...look} />, onPress: () => onPlace('memories') },
    { key: 'plans', title: 'Plans', icon: <IconCalendar {...look} />, onPress: () => onPlace('plan') },
    {
      key: 'info',
      title: 'Couples info',
      icon: <IconHeart {...look} />,
      onPress: () => router.navigate('/couples/info'),
    },
    {
      key: 'settings',
      title: 'Room settings',
      icon: <IconGear {...look} />,
      onPress: () => router.navigate('/couples/settings'),
    },
  ];
}
