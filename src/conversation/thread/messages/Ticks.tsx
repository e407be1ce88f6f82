import { View } from 'react-native';
import { IconCheck, IconDoubleTick } from '@/ui/dev2/icons';
import type { Tick } from '../ticks';

type Props = {
  tick: Tick;
  /** Of the time beside it. */
  color: string;
  readColor: string;
  size?: number;
};

/** How far a message has come. Only a picture: the message says it too. */
export function Ticks({ tick, color, readColor, size = 14 }: Props) {
  const Mark = tick === 'sent' ? IconCheck : IconDoubleTick;
  const isRead = tick === 'read';
  return (
    <View style={{ opacity: isRead ? 1 : 0.75 }}>
      <Mark size={size} strokeWidth={tick === 'sent' ? 2.4 : 1.6} color={isRead ? readColor : color} />
    </View>
  );
}
