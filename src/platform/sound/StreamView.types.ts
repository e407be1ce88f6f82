import type { StyleProp, ViewStyle } from 'react-native';
import type { Stream } from './webrtc.types';

export type StreamViewProps = {
  stream: Stream;
  /** Shows the user's own camera as in a mirror. */
  mirror?: boolean;
  /** Lies over other stream views. Phones draw video in layers of its own, whatever the order of the views. */
  onTop?: boolean;
  /** Shows all of it, with bars beside it, where it would else be cut to fill the box. */
  whole?: boolean;
  style?: StyleProp<ViewStyle>;
};
