/*
 * Compares the people of a call from one render to the next, turns a difference into a notice and
 * draws it as a bar over the pictures. The hook owns the notice and its timer; the bar has no
 * state and only shows what it is handed. A screen joins the two by passing the hook's notice and
 * its dismissing function to the bar.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { screenReader } from '@/platform/keys/screenReader';
import { Button } from '@/ui/classic/Button';
import { type CameraNotice, cameraNotices, noticeMs, offersCamera } from '../kit/cameraNotices';
import type { PeerCamera, VideoSeat } from '../kit/seats';

/**
 * Only these four fields count: a new array with the same values is no change, but another order
 * of the people is.
 */
const keyOf = (people: readonly PeerCamera[]) =>
  people.map(({ device, cameraOn, sharing, connected }) => `${device} ${cameraOn} ${sharing} ${connected}`).join();

/**
 * Tells for some seconds when somebody turns their camera on or off, or shares their screen. Answers the notice, and what
 * takes it away.
 */
export function useCameraNotice(people: readonly PeerCamera[]): [CameraNotice | null, () => void] {
  const [seen, setSeen] = useState(people);
  const [notice, setNotice] = useState<CameraNotice | null>(null);
  // Set while rendering, so React renders again at once with the new state. Storing `people` makes
  // the keys equal, which ends the loop.
  if (keyOf(seen) !== keyOf(people)) {
    setSeen(people);
    // Of several changes at once the last one is told. A change that yields no notice keeps the
    // present one, whose timer runs on undisturbed.
    setNotice(cameraNotices(seen, people).at(-1) ?? notice);
  }
  useEffect(() => {
    if (!notice) return;
    screenReader.announce(notice.text);
    const timer = setTimeout(() => setNotice(null), noticeMs(notice));
    // A newer notice stops the older one's timer, which would otherwise take it away too early.
    return () => clearTimeout(timer);
  }, [notice]);
  return [notice, () => setNotice(null)];
}

/**
 * Added to `top` as soon as one seat has no video: a `top` of 60 becomes 100.
 */
const CHIP = 40;

type BarProps = {
  notice: CameraNotice | null;
  mineOn: boolean;
  top: number;
  /** What stands over the pictures; the notice comes below those without one. */
  seats?: readonly VideoSeat[];
  onCamera: () => void;
  onDismiss: () => void;
};

export function CameraNoticeBar({ notice, mineOn, top, seats = [], onCamera, onDismiss }: BarProps) {
  const { c } = useTheme();
  if (!notice) return null;
  return (
    <View style={[styles.place, { top: seats.some(({ videoOn }) => !videoOn) ? top + CHIP : top }]}>
      <View style={[styles.card, { backgroundColor: alpha(c['bg.page'], 0.92) }]}>
        <Text variant={notice.on ? 'meta' : 'micro'} color={c[notice.on ? 'ink.on' : 'ink.on.muted']}>
          {notice.text}
        </Text>
        {offersCamera(notice, mineOn) && (
          <View style={styles.buttons}>
            <Button label="Turn my camera on" onPress={onCamera} />
            <Button kind="tertiary" label="Not now" onPress={onDismiss} />
          </View>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: space.gutter,
    right: space.gutter,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  card: { alignItems: 'center', gap: space[5], maxWidth: '100%', padding: space[7], borderRadius: radius.md },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', alignItems: 'center', gap: space[4] },
});
