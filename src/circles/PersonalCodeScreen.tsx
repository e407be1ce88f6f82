import { Redirect, useLocalSearchParams } from 'expo-router';

/** Where the link to somebody's code leads. */
export function PersonalCodeScreen() {
  const { code = '' } = useLocalSearchParams<{ code?: string }>();
  return <Redirect href={{ pathname: '/people', params: { code } }} />;
}
