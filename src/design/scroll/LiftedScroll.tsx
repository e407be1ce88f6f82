import { useEffect, useRef } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { keyboard } from '@/platform/keys/keyboard';

type Props = ScrollViewProps & {
  /** What stays free below the field, in dp. */
  gap?: number;
};

/** A scroll view in a `KeyboardLift`, with fields in it. Once the keyboard has come, the one with the focus is in sight. */
export function LiftedScroll({ gap = space[5], onScroll, ...props }: Props) {
  const scroll = useRef<ScrollView>(null);
  const offset = useRef(0);
  useEffect(
    () =>
      keyboard.onHeight(() => {
        const view = scroll.current;
        view?.getNativeScrollRef()?.measureInWindow((_x, top, _width, height) => {
          keyboard.field()?.measureInWindow((_fieldX, fieldTop, _fieldWidth, fieldHeight) => {
            const hidden = fieldTop + fieldHeight + gap - (top + height);
            if (hidden > 0) view.scrollTo({ y: offset.current + hidden, animated: true });
          });
        });
      }),
    [gap],
  );
  return (
    <ScrollView
      {...props}
      ref={scroll}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        onScroll?.(event);
      }}
    />
  );
}
