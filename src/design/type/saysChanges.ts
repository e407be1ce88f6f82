import type { TextProps } from 'react-native';

/** A phone's text, unlike its view, hears of `aria-live` only by the older name. */
export function saysChanges<Props extends TextProps>(props: Props): Props {
  const live = props['aria-live'];
  return live ? { accessibilityLiveRegion: live === 'off' ? 'none' : live, ...props } : props;
}
