import { type Href, Stack } from 'expo-router';
import { type ReactNode, useContext } from 'react';
import { AuthContext } from '@/account/AuthContext';
import { fadeMotion, pushMotion, sheetMotion, useStillScreens } from '@/design/motion/screenMotion';
import { DEFAULT_ACCENT } from '@/design/tokens/accents';
import { watchInk } from '@/design/tokens/rooms';
import { BackTarget, useWayOut } from '@/ui/back';
import { OverOthers } from './Opening';
import { ScreenFrame } from './ScreenFrame';

const overlay = { presentation: 'transparentModal', animation: 'none' } as const;
/** Shows while a moment's code loads. */
const MOMENT = watchInk(DEFAULT_ACCENT)['bg.page'];

/** Of screens without a title. */
const NAMES: Record<string, string> = { 'chat-search/[id]': 'Search' };

/** Screens that lead on only, or know their own way out. */
const NO_WAY_OUT =
  /^(\(shell\)|index|welcome|email|sign-up|verify|set-password|register|intro\/|permissions\/|thread\/)/;
/** These are reached from what a circle shares. */
const SHARED = /^(calendar|lists|goal\/new|event\/new)$/;

const wayOutOf = (name: string): Href | null => (NO_WAY_OUT.test(name) ? null : SHARED.test(name) ? '/shared' : '/sky');

/** Gives a screen that a link or a reload has opened alone a way to the rest of the app, for who is at home there. */
function WithWayOut({ name, children }: { name: string; children: ReactNode }) {
  const isReady = useContext(AuthContext)?.status === 'ready';
  return <BackTarget value={useWayOut(isReady ? wayOutOf(name) : null)}>{children}</BackTarget>;
}

/** The one stack that every screen stands in, with what is special about each. */
export function ScreenStack() {
  const still = useStillScreens();
  const fade = fadeMotion(still);
  const sheet = sheetMotion(still);
  return (
    <Stack
      screenLayout={({ route, options, children }) => (
        <OverOthers value={options.presentation === 'transparentModal'}>
          <ScreenFrame name={NAMES[route.name]}>
            <WithWayOut name={route.name}>{children}</WithWayOut>
          </ScreenFrame>
        </OverOthers>
      )}
      screenOptions={{
        headerShown: false,
        gestureEnabled: true,
        contentStyle: { backgroundColor: 'transparent' },
        ...pushMotion(still),
      }}
    >
      <Stack.Screen name="index" options={fade} />
      <Stack.Screen name="welcome" options={fade} />
      <Stack.Screen name="verify" options={fade} />
      <Stack.Screen name="set-password" options={fade} />
      <Stack.Screen name="flare" options={overlay} />
      <Stack.Screen name="glow" options={overlay} />
      <Stack.Screen name="send" options={overlay} />
      <Stack.Screen name="dark" options={overlay} />
      <Stack.Screen name="person/[id]" options={{ presentation: 'transparentModal', ...sheet }} />
      <Stack.Screen name="spark/new" options={sheet} />
      <Stack.Screen name="spark/[id]" options={{ ...fade, contentStyle: { backgroundColor: MOMENT } }} />
      <Stack.Screen name="viewer" options={fade} />
    </Stack>
  );
}
