import { useIsFocused } from 'expo-router';
import type { ReactNode } from 'react';
import { StatusBar } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { CouplesRoom, MomentStage } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { isAccent } from '@/design/tokens/accents';

export { roomLightPalette } from '@/design/tokens/dev2Palette';

type Props = {
  /** The couple's accent, from wherever it came. When it is none, the one that the user chose for couples rooms. */
  shared?: unknown;
  children: ReactNode;
};

/** The classic colours and the status bar of the couple's room. Stands inside the room's `Dev2Scope`. */
export function RoomStage({ shared, children }: Props) {
  const { theme } = useDev2();
  const { couplesAccent } = useTheme();
  if (theme === 'dark') return <DarkRoom shared={shared}>{children}</DarkRoom>;
  return (
    <CouplesRoom shared={isAccent(shared) ? shared : couplesAccent}>
      <RoomStatusBar glyphs="dark-content" />
      {children}
    </CouplesRoom>
  );
}

export function DarkRoom({ shared, watch = false, children }: Props & { watch?: boolean }) {
  return (
    <MomentStage>
      <CouplesRoom shared={shared} watch={watch}>
        <RoomStatusBar glyphs="light-content" />
        {children}
      </CouplesRoom>
    </MomentStage>
  );
}

/** Only while the room is in front: the screen over it has its own. */
function RoomStatusBar({ glyphs }: { glyphs: 'dark-content' | 'light-content' }) {
  return useIsFocused() && <StatusBar barStyle={glyphs} />;
}
