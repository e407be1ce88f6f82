import { type ComponentProps, useState } from 'react';
import type { TextInput } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';

/** What the text fields of the second palette share: their inks, and whether somebody writes in them. */
export function useFieldInput({ onFocus, onBlur, ...input }: ComponentProps<typeof TextInput>) {
  const { fainter, accent, accentA } = useDev2();
  const [isFocused, setFocused] = useState(false);
  const shared: ComponentProps<typeof TextInput> = {
    placeholderTextColor: fainter,
    cursorColor: accent.base,
    selectionColor: accentA(0.4),
    ...input,
    onFocus(event) {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur(event) {
      setFocused(false);
      onBlur?.(event);
    },
  };
  return { isFocused, input: shared };
}
