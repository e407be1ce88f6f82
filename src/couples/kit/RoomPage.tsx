/*
 * Puts a centred title over a scrolling body on the room's glowing ground.
 */
import type { ReactNode, Ref } from 'react';
import type { ScrollView } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CentredHeader } from './headers';
import { RoomBody, RoomScreen } from './RoomScreen';

type Props = { title: string; gap?: number; scrollRef?: Ref<ScrollView>; children: ReactNode };

/** A page of the couple's room, under its title. */
export function RoomPage({ title, gap, scrollRef, children }: Props) {
  // Passing `bottom` replaces the body's default of 40, so the 40 is added again here: an inset of
  // 34 gives 74.
  const { bottom } = useSafeAreaInsets();
  return (
    <RoomScreen>
      <CentredHeader title={title} />
      <RoomBody bottom={bottom + 40} gap={gap} scrollRef={scrollRef}>
        {children}
      </RoomBody>
    </RoomScreen>
  );
}
