import { Children, isValidElement, type PropsWithChildren, type ReactNode, useEffect } from 'react';
import { Text, type TextProps } from 'react-native';
import { screenReader } from '@/platform/keys/screenReader';

/** Whether a text interrupts with what it says. */
export const isAlarm = (props: TextProps) => (props['aria-live'] ?? props.accessibilityLiveRegion) === 'assertive';

/** Says its words as it comes up: a live region that does so together with them is often not read. */
export function Alarm({ 'aria-live': _live, accessibilityLiveRegion: _region, ...text }: TextProps) {
  const words = wordsIn(text.children);
  useEffect(() => void (words && !screenReader.readsAlerts && screenReader.announce(words)), [words]);
  return <Text role="alert" {...text} />;
}

const wordsIn = (children: ReactNode): string =>
  Children.toArray(children)
    .map((part) => (isValidElement<PropsWithChildren>(part) ? wordsIn(part.props.children) : part))
    .join('');
