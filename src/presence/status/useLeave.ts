import { router, useNavigation } from 'expo-router';

/**
 * Takes a sheet away, once. Where a link has opened it there is nothing beneath, and home takes its place.
 */
export function useLeave(): () => void {
  const navigation = useNavigation();
  return () => {
    if (!navigation.isFocused()) return; // it has left while its work was under way
    if (navigation.canGoBack()) navigation.goBack();
    else router.replace('/sky');
  };
}
