/*
 * Builds the root of the app: fonts first, then the providers, then the screens with the helpers
 * that sit beside them. The import of startUp has no names because it runs for its effects, and
 * being first it is evaluated before the modules below. App draws nothing until the faces are
 * loaded; Grounded then gives the navigation the page colour. What is exported is App wrapped by
 * crashReports.
 */
import './startUp';
import { DarkTheme, DefaultTheme, ThemeProvider as NavigationTheme } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { type ReactNode, useEffect, useState } from 'react';
import { AuthProvider } from '@/account/AuthProvider';
import { JourneyProvider } from '@/account/JourneyProvider';
import { RouteGuard } from '@/account/RouteGuard';
import { CallProvider } from '@/calls/CallProvider';
import { CallStripFrame } from '@/calls/CallStripFrame';
import { CallWindowBridge } from '@/calls/CallWindowBridge';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadFaces } from '@/design/type/loadFaces';
import { MomentOutboxProvider } from '@/moments/outbox/MomentOutboxProvider';
import { crashReports } from '@/platform/device/crashReports';
import { InputRoot } from '@/platform/screen/inputRoot';
import { BeaconSync } from '@/presence/BeaconSync';
import { LightProvider } from '@/presence/LightProvider';
import { MessagingSync } from '@/rooms/MessagingSync';
import { RoomsProvider } from '@/rooms/RoomsProvider';
import { UnreadProvider } from '@/rooms/UnreadProvider';
import { StayReachablePrompt } from '@/settings/device/StayReachablePrompt';
import { UpdateSync } from '@/settings/device/updates/UpdateSync';
import { WidgetSync } from '@/settings/device/widget/WidgetSync';
import { useUnkeptBack } from '@/ui/back';
import { WatchBanner } from '@/watch/WatchBanner';
import { FirstRoom } from './FirstRoom';
import { Launch } from './Launch';
import { PushTaps } from './PushTaps';
import { ScreenStack } from './ScreenStack';

/** Nests what the whole app needs around its screens. Each provider reads only those around it. */
function App() {
  const [hasFaces, setHasFaces] = useState(false);
  useEffect(() => void loadFaces().then(() => setHasFaces(true)), []);
  // Has to stay above the early return: React needs the same hooks in the same order at every
  // render.
  useUnkeptBack();
  if (!hasFaces) return null;
  // The order of nesting carries dependencies. Launch reads the theme, so it stands inside
  // ThemeProvider, and it lies outside AuthProvider so that its cover spans all that follows.
  // PushTaps reads auth, rooms and calls, and FirstRoom reads rooms and the journey, so both
  // belong beneath those providers. Moving one of them further out would take away a context it
  // reads.
  return (
    <InputRoot>
      <ThemeProvider>
        <Launch>
          <AuthProvider>
            <RoomsProvider>
              <UnreadProvider>
                <MomentOutboxProvider>
                  <JourneyProvider>
                    <LightProvider>
                      <CallProvider>
                        <PushTaps />
                        <CallWindowBridge />
                        <StatusBar />
                        <CallStripFrame>
                          <Grounded>
                            <ScreenStack />
                          </Grounded>
                        </CallStripFrame>
                        <RouteGuard />
                        <FirstRoom />
                        <StayReachablePrompt />
                        <WidgetSync />
                        <MessagingSync />
                        <BeaconSync />
                        <UpdateSync />
                        <WatchBanner />
                      </CallProvider>
                    </LightProvider>
                  </JourneyProvider>
                </MomentOutboxProvider>
              </UnreadProvider>
            </RoomsProvider>
          </AuthProvider>
        </Launch>
      </ThemeProvider>
    </InputRoot>
  );
}

export const RootLayout = crashReports.wrap(App);

/** The stack lays a ground of its own behind each screen, which shows alone while the screen loads. */
function Grounded({ children }: { children: ReactNode }) {
  const { theme, page } = useDev2();
  // The colours are taken apart from the rest so that the background alone is replaced below. The
  // other colours and fields stay those of the router's own theme.
  const { colors, ...rest } = theme === 'dark' ? DarkTheme : DefaultTheme;
  return <NavigationTheme value={{ ...rest, colors: { ...colors, background: page } }}>{children}</NavigationTheme>;
}
