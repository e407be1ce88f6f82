import { router, useNavigation, useRoute } from 'expo-router';
import { useEffect } from 'react';
import { useBack } from '@/ui/back';

type Screen = { key: string; name: string; params?: object };

/** Takes screens from beneath the one in front, which stays where it is. */
function useTakeAway() {
  const navigation = useNavigation();
  return (isOver: (screen: Screen) => boolean) => {
    const state = navigation.getState();
    const routes = state?.routes.filter((route) => !isOver(route)) ?? [];
    if (!state || routes.length === 0 || routes.length === state.routes.length) return;
    const payload = { ...state, routes, index: routes.length - 1 };
    navigation.dispatch({ type: 'RESET', payload, target: state.key } as Parameters<typeof navigation.dispatch>[0]);
  };
}

/** For a call's screen: each way back to the call would lay another one over the last. */
export function useOnlyScreen() {
  const { key, name } = useRoute();
  const takeAway = useTakeAway();
  useEffect(() => {
    takeAway((other) => other.name === name && other.key !== key && Object(other.params).view !== 'schedule');
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- once, when it opens
  }, []);
}

/** For a screen that leaves by itself, after it has waited for something. */
export function useOwnScreen() {
  const navigation = useNavigation();
  const { key } = useRoute();
  const back = useBack();
  const takeAway = useTakeAway();

  /**
   * Goes on from this screen when it is in front. From beneath others it only vanishes, so that nobody is taken away
   * from where they are; and once it has gone, nothing happens.
   */
  function leave(goOn: () => void) {
    if (navigation.isFocused()) return goOn();
    takeAway((screen) => screen.key === key);
  }

  return { leave, close: () => leave(() => (back.show ? back.go() : router.replace('/sky'))) };
}
