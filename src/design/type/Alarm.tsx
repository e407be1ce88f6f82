import { Children, isValidElement, type PropsWithChildren, type ReactNode, useEffect, useEffectEvent } from 'react';
import { Text, type TextProps } from 'react-native';
import { useFocused } from '@/design/motion/useAwake';
import { screenReader } from '@/platform/keys/screenReader';

/** Whether a text interrupts with what it says. */
export const isAlarm = (props: TextProps) => (props['aria-live'] ?? props.accessibilityLiveRegion) === 'assertive';

/** Says its words as it comes up: a live region that does so together with them is often not read. */
export function Alarm({ 'aria-live': _live, accessibilityLiveRegion: _region, ...text }: TextProps) {
  const words = wordsIn(text.children);
  const isFocused = useFocused(); // screens that lie under another one can fail, too, several at once
  const tell = useEffectEvent(() => isFocused && !screenReader.readsAlerts && screenReader.announce(words));
  useEffect(() => void (words && tell()), [words]);
  return <Text role="alert" {...text} />;
}

const wordsIn = (children: ReactNode): string =>
  Children.toArray(children)
    .map((part) => (isValidElement<PropsWithChildren>(part) ? wordsIn(part.props.children) : part))
    .join('');
