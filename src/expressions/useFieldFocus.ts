import { useEffect, useRef } from 'react';

/** Tells whether a text field has the focus. One that leaves with the focus says nothing of it by itself. */
export function useFieldFocus(tell: (on: boolean) => void) {
  const isFocused = useRef(false);
  const turn = (on: boolean) => () => {
    isFocused.current = on;
    tell(on);
  };
  useEffect(() => () => void (isFocused.current && tell(false)), []);
  return { onFocus: turn(true), onBlur: turn(false) };
}
