import type { ReactNode } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CentredHeader } from './headers';
import { RoomBody, RoomScreen } from './RoomScreen';

type Props = { title: string; gap?: number; children: ReactNode };

/** A page of the couple's room, under its title. */
export function RoomPage({ title, gap, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <RoomScreen>
      <CentredHeader title={title} />
      <RoomBody bottom={bottom + 40} gap={gap}>
        {children}
      </RoomBody>
    </RoomScreen>
  );
}
