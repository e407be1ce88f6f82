import { router, useIsFocused } from 'expo-router';
import { Tabs, type BottomTabBarProps } from 'expo-router/js-tabs';
import { useEffect } from 'react';
import { loadCirclePages } from '@/circles/lazyPage';
import { loadRoomThread } from '@/conversation/thread/lazyRoomThread';
import { loadUsRoom } from '@/couples/room/lazyUsRoom';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { LobbyLayer, TakeoverLayer } from '@/games/sessions/lobbyLayers';
import { useCirclesUnread, useCoupleUnread } from '@/rooms/UnreadContext';
import { isShellTab, type ShellTab } from '@/ui/dev2/tabBar/shellTab';
import { ScreenFrame } from './ScreenFrame';
import { DEFAULT_TAB, noteTabFocus } from '@/ui/dev2/tabBar/shellTabs';
import { TabBar } from '@/ui/dev2/tabBar/TabBar';
import { useMe } from './useMe';

const NAMES: Record<string, string> = { sky: 'Home', you: 'You' };

/** What is one press away is there by then. Home draws first. */
const NEAR_MS = 3_000;

async function loadNear() {
  for (const load of [loadRoomThread, loadCirclePages, loadUsRoom]) await load().catch(() => {}); // whoever needs it asks again
}

/** The signed-in home: one tab for each of the places that people go back to. */
export function ShellLayout() {
  useEffect(() => {
    const waiting = setTimeout(() => void loadNear(), NEAR_MS);
    return () => clearTimeout(waiting);
  }, []);
  return (
    <Tabs
      // The bar leads on from a tab that fails.
      screenLayout={({ route, children }) => <ScreenFrame name={NAMES[route.name]}>{children}</ScreenFrame>}
      screenOptions={{ headerShown: false }}
      screenListeners={({ route }) => ({ focus: () => noteTabFocus(route.name) })}
      tabBar={(props) => <ShellBar {...props} />}
    >
      <Tabs.Screen name="sky" />
      <Tabs.Screen name="signals" />
      <Tabs.Screen name="us" />
      <Tabs.Screen name="you" />
      <Tabs.Screen name="shared" />
    </Tabs>
  );
}

function ShellBar({ state, navigation }: BottomTabBarProps) {
  const isTyping = useKeyboardShown();
  const inFront = useIsFocused();
  const me = useMe();
  const badges = { signals: useCirclesUnread(), us: useCoupleUnread() };
  const focused = state.routes[state.index]?.name ?? '';
  const active = isShellTab(focused) ? focused : DEFAULT_TAB;

  /** A press of the tab in front is told too: its screen may start over. */
  function select(tab: ShellTab) {
    const route = state.routes.find(({ name }) => name === tab);
    if (!route) return;
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
    if (!defaultPrevented && tab !== active) navigation.navigate(route.name, route.params);
  }

  if (isTyping || active === 'us') return null; // the couple's space has no bar
  return (
    <>
      <LobbyLayer me={me.userId} />
      <TakeoverLayer me={me.userId} />
      <TabBar
        active={active}
        onSelect={select}
        onCentre={() => router.navigate('/send')} // a push would open it twice for two quick presses
        badges={badges}
        me={me}
        inFront={inFront}
      />
    </>
  );
}
