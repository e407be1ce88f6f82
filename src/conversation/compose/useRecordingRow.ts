import { useWindowDimensions } from 'react-native';
import { voiceLength } from '@/expressions/voice/voiceLength';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { useStore } from '@/store';
import type { Recording } from './recording';

/** In dp of the finger's way. */
const FADE = 40;

/** What stands in place of the text while a voice note is recorded. */
export function useRecordingRow({ seconds, offset }: Recording) {
  const time = voiceLength(useStore(seconds));
  const { dx } = useStore(offset);
  const { fontScale } = useWindowDimensions();
  const oneLine = useFittingLine();
  return {
    time,
    timer: { accessible: true, accessibilityRole: 'timer', accessibilityLabel: `Recording, ${time}` } as const,
    /** Beside a large time a single line would have no room to be read. */
    fitting: fontScale > 1 ? { numberOfLines: 2, allowFontScaling: false } : oneLine,
    slideHint: '‹ Slide left to cancel · up to lock',
    /** The hint follows the finger half the way, and is gone before it meets the time. */
    slid: { transform: [{ translateX: dx / 2 }], opacity: Math.max(0, 1 - Math.abs(dx) / FADE) },
  };
}
