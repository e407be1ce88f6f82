import type { ComponentType, ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';

/** The same in a couple's room whose accent is not the usual one. */
export const inRoom = (What: ComponentType) => (
  <Dev2Scope variant="room" shared="ocean">
    <What />
  </Dev2Scope>
);

/** A page of the second palette with one thing below the other. */
export function LookPage({ children }: { children: ReactNode }) {
  return (
    <ScrollView style={{ backgroundColor: useDev2().page }} contentContainerStyle={{ gap: 20, padding: 22 }}>
      {children}
    </ScrollView>
  );
}
