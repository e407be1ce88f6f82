import { router, useNavigation, useRoute } from 'expo-router';
import { useBack } from '@/ui/back';

/** For a screen that leaves by itself, after it has waited for something. */
export function useOwnScreen() {
  const navigation = useNavigation();
  const { key } = useRoute();
  const back = useBack();

  /**
   * Goes on from this screen when it is in front. From beneath others it only vanishes, so that nobody is taken away
   * from where they are; and once it has gone, nothing happens.
   */
  function leave(goOn: () => void) {
    if (navigation.isFocused()) return goOn();
    const state = navigation.getState();
    const routes = state?.routes.filter((route) => route.key !== key) ?? [];
    if (!state || routes.length === 0 || routes.length === state.routes.length) return;
    const payload = { ...state, routes, index: routes.length - 1 };
    navigation.dispatch({ type: 'RESET', payload, target: state.key } as Parameters<typeof navigation.dispatch>[0]);
  }

  return { leave, close: () => leave(() => (back.show ? back.go() : router.replace('/sky'))) };
}
