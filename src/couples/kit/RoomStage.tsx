import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { StatusBar } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { CouplesRoom, MomentStage } from '@/design/theme/stages';

export { roomLightPalette } from '@/design/tokens/dev2Palette';

type Props = {
  /** The couple's accent, from wherever it came. When it is none, the one that the user chose for couples rooms. */
  shared?: unknown;
  children: ReactNode;
};

/** The classic colours and the status bar of the couple's room. Stands inside the room's `Dev2Scope`. */
export function RoomStage({ shared, children }: Props) {
  const isDark = useDev2().theme === 'dark';
  // The same tree in both themes, or a phone that turns dark would empty the fields that somebody writes in.
  return (
    <MomentStage on={isDark}>
      <CouplesRoom shared={shared}>
        <RoomStatusBar glyphs={isDark ? 'light-content' : 'dark-content'} />
        {children}
      </CouplesRoom>
    </MomentStage>
  );
}

/** Only while the room is in front: the screen over it has its own. */
function RoomStatusBar({ glyphs }: { glyphs: 'dark-content' | 'light-content' }) {
  return useIsFocused() && <StatusBar barStyle={glyphs} />;
}
