/*
 * Small text pieces for the game screens: a status line, a label, a chip and a timer bar. Each
 * reads its colours from `useGM()` when it renders and hands them to `GText`, which would
 * otherwise fall back to the ink of the trivia look.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { from0To1 } from '@/within';
import { GText } from '../look/GText';
import { useGM } from '../look/gameLook';

export { GText as GMText };

/** How the game is doing. */
export function GMLine({ children, tone = 'quiet' }: { children: ReactNode; tone?: 'quiet' | 'error' }) {
  const { quiet } = useGM();
  // One flag picks both the colour and the urgency: an error is announced at once, while a quiet
  // line waits until the screen reader has finished speaking.
  const isError = tone === 'error';
  return (
    <GText size={13} center color={isError ? DEV2_TRIVIA.danger : quiet} aria-live={isError ? 'assertive' : 'polite'}>
      {children}
    </GText>
  );
}

export function GMLabel({ children, weight }: { children: ReactNode; weight?: string }) {
  return (
    <GText size={11} ls={0.8} upper weight={weight} color={useGM().quiet}>
      {children}
    </GText>
  );
}

export function GMChip({ label }: { label: string }) {
  const { raised, name } = useGM();
  return (
    <View style={[styles.chip, { backgroundColor: raised }]}>
      <GText size={12} color={name} numberOfLines={1}>
        {label}
      </GText>
    </View>
  );
}

type TimerProps = {
  /** How much of the time is left, from 0 to 1. */
  fraction: number;
  label: string;
};

export function GMTimer({ fraction, label }: TimerProps) {
  const { pit, acc, sub } = useGM();
  // The bar's width is a percentage of the track, so a share of 0.25 fills a quarter of it
  // whatever room the label leaves.
  const share = from0To1(fraction);
  return (
    <View style={styles.timer}>
      <View style={[styles.track, { backgroundColor: pit }]}>
        <View style={{ width: `${share * 100}%`, height: '100%', backgroundColor: acc }} />
      </View>
      <GText size={12} tabular color={sub}>
        {label}
      </GText>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: { paddingHorizontal: 12, paddingVertical: 6, borderRadius: 999, maxWidth: '100%' },
  timer: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  track: { flex: 1, height: 6, borderRadius: 3, overflow: 'hidden' },
});
