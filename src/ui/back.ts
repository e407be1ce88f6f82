import { type Href, router, useFocusEffect, useNavigation } from 'expo-router';
import { createContext, useCallback, useContext, useEffect, useState } from 'react';
import { onHardwareBack, onUnkeptBack } from '@/platform/keys/hardwareBack';

/** Closes one thing and answers true, or answers false when it had nothing to close. */
type BackHandler = () => boolean;

/** What "back" does on the screens inside, in place of the stack's own back. */
export const BackTarget = createContext<(() => void) | null>(null);

/** Takes the closers of everything inside; answers the release. */
export const BackChain = createContext<((handler: BackHandler) => () => void) | null>(null);

/** Whether a page shows a back button, and what it does. */
export function useBack(): { show: boolean; go: () => void } {
  'use no memo'; // asks anew with every drawing, which nothing that it reads here would tell the compiler
  const target = useContext(BackTarget);
  const navigation = useNavigation();
  // The second press of two quick ones comes when the screen has left, and must not take the next one along.
  const go = target ?? navigation.goBack;
  return { show: target !== null || navigation.canGoBack(), go: () => navigation.isFocused() && go() };
}

/** The way out of a screen that its address has opened alone; null where there is something to go back to. */
export function useWayOut(to: Href | null): (() => void) | null {
  const navigation = useNavigation();
  const [isAlone] = useState(() => !navigation.canGoBack());
  return isAlone && to ? () => router.replace(to) : null;
}

/** Hears the phone's back button while the screen is in front. */
export function useHardwareBack(handler: BackHandler) {
  useFocusEffect(useCallback(() => onHardwareBack(handler), [handler]));
}

/** Joins the chain of the screen around, or hears the phone's back button where there is none. */
export function useChainedBack(handler: BackHandler) {
  const chain = useContext(BackChain);
  useFocusEffect(useCallback(() => (chain ?? onHardwareBack)(handler), [chain, handler]));
}

/** For a screen that hosts others: `chain` goes into `BackChain`, `inner` closes the newest thing that is open. */
export function useBackChain() {
  return useState(createBackChain)[0];
}

/** Takes the top screen away when nobody keeps a press of the back button. Called once, above all screens. */
export function useUnkeptBack() {
  useEffect(() => onUnkeptBack(() => router.canGoBack() && router.back()), []);
}

function createBackChain() {
  let handlers: BackHandler[] = [];
  return {
    chain(handler: BackHandler) {
      handlers = [...handlers, handler];
      return () => void (handlers = handlers.filter((each) => each !== handler));
    },
    inner: () => [...handlers].reverse().some((handler) => handler()),
  };
}
