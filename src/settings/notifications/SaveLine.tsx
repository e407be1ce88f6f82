/*
 * Tells in one line how loading and saving stand, and offers the way out when either failed. A
 * failure turns the line into a pressable link that is also announced to screen readers; otherwise
 * a polite live region holds either the tick or a blank.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Crossfade } from '@/design/motion/classic/entrances';
import { screenReader } from '@/platform/keys/screenReader';
import { DrawnTick } from '@/ui/classic/Tick';

type Props = {
  /**
   * Idle and saving look alike here: both leave the line blank.
   */
  state: 'idle' | 'saving' | 'saved' | 'failed';
  loadFailed: boolean;
  onRetry: () => void;
  onReload: () => void;
};

/** How saving goes. It keeps its height, so that nothing jumps. */
export function SaveLine({ state, loadFailed, onRetry, onReload }: Props) {
  const { faint } = useDev2();
  // A failed load goes before a failed save, so with both true the link reloads and the retry has
  // to wait.
  if (loadFailed) return <Link label="We couldn't load your settings. Try again." onPress={onReload} />;
  if (state === 'failed') return <Link label="That didn't save. Try again." onPress={onRetry} />;
  return (
    <View aria-live="polite" style={styles.line}>
      {state === 'saved' ? (
        <Crossfade style={styles.saved}>
          <DrawnTick size={12} color={faint} />
          <DText s="small" color={faint}>
            Saved
          </DText>
        </Crossfade>
      ) : (
        <DText s="small"> </DText>
      )}
    </View>
  );
}

function Link({ label, onPress }: { label: string; onPress: () => void }) {
  const { accent } = useDev2();
  // Runs on mount and when the label changes, not on each render. A retry that fails again is
  // announced again if the saving state was rendered in between, because that unmounts the link.
  useEffect(() => screenReader.announce(label), [label]);
  return (
    <Press accessibilityRole="button" hitSlop={8} onPress={onPress} style={styles.line}>
      <DText s="small" color={accent.text} style={styles.link}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  line: { justifyContent: 'center', paddingBottom: 8 }, // clear of a card below
  saved: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  link: { textDecorationLine: 'underline' },
});
