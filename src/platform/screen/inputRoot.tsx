import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import type { InputRootProps } from './inputRoot.types';

/** What gestures and the keyboard's listeners need around the whole app. */
export function InputRoot({ children }: InputRootProps) {
  return (
    <GestureHandlerRootView>
      <KeyboardProvider>{children}</KeyboardProvider>
    </GestureHandlerRootView>
  );
}
