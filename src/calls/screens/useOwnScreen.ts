import { router, useNavigation, useRoute } from 'expo-router';
import { useBack } from '@/ui/back';
import { takeAway } from '@/ui/flows/takeAway';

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
    const stack = navigation.getState();
    if (stack) takeAway(navigation, stack, (screen) => screen.key === key);
  }

  return { leave, close: () => leave(() => (back.show ? back.go() : router.replace('/sky'))) };
}
