/*
 * Shows one fixed line of text, without props, state or navigation.
 */
import { Text } from 'react-native';
export default function I() {
  return <Text>hello</Text>;
}
