import { useEffect } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { useOwnScreen } from './useOwnScreen';

const PATIENCE_MS = 400;

/** Stands while there is no call to show. Unless one comes at once, the screen leaves; not so when one has ended. */
export function NoCallYet({ stays = false }: { stays?: boolean }) {
  const { c } = useTheme();
  const { close } = useOwnScreen();
  useEffect(() => {
    if (stays) return;
    const timer = setTimeout(close, PATIENCE_MS);
    return () => clearTimeout(timer);
    // a new drawing grants no more time
  }, [stays]);
  return <View style={{ flex: 1, backgroundColor: c['bg.page'] }} />;
}
