import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { feelingColour } from '@/design/tokens/dev2People';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/backgroundImage';
import { pickedState } from '@/platform/pickedState';
import type { GlowKey } from '@/rooms/ledger/presence';
import { glowLabel } from '@/presence/presenceWords';
import { Card } from '@/ui/dev2/cards';
import { FEELING_OPTIONS } from './feelings';

type Props = {
  current: GlowKey | null;
  /** The one that is being saved. */
  busy: GlowKey | null;
  disabled: boolean;
  /** What becomes of it. */
  line: string;
  onPick: (key: GlowKey) => void;
  onOwn: () => void;
  failed: string | null;
};

/** Today's feeling, with one press. */
export function FeelingCard({ current, busy, disabled, line, onPick, onOwn, failed }: Props) {
  const palette = useDev2();
  const { accent, accentA, muted, warning, theme } = palette;
  return (
    <Card padding={space.g18} style={[styles.card, { borderColor: accentA(0.3) }]}>
      <View style={[styles.glow, backgroundImage(gradient.glow(palette, 0.24))]} />
      <View style={styles.words}>
        <DText s="section" role="heading">
          How are you feeling?
        </DText>
        <DText s="body.sm" color={muted}>
          {line}
        </DText>
      </View>
      <View style={styles.chips}>
        {FEELING_OPTIONS.map(({ key, colourOf }) => {
          const { dot, bg, fg } = feelingColour(colourOf, theme);
          const isPicked = key === current;
          const isResting = disabled || (busy !== null && busy !== key);
          const label = glowLabel(key);
          return (
            <Press
              key={key}
              disabled={isResting}
              popOn={isPicked}
              accessibilityRole="button"
              accessibilityLabel={`Feeling ${label} until midnight`}
              {...pickedState(isPicked)}
              onPress={() => onPick(key)}
              style={[
                styles.chip,
                { backgroundColor: bg, borderColor: isPicked ? dot : 'transparent' },
                isResting && styles.disabled,
              ]}
            >
              <DText s="chip" weight={isPicked ? '600' : '400'} color={fg}>
                {busy === key ? 'One moment' : label}
              </DText>
            </Press>
          );
        })}
        <Press
          accessibilityRole="button"
          accessibilityLabel="Your own feeling, an activity and how long"
          onPress={onOwn}
          style={[styles.chip, styles.own, { borderColor: accentA(0.6) }]}
        >
          <DText s="chip" color={accent.text}>
            + Your own
          </DText>
        </Press>
      </View>
      {failed !== null && (
        <DText s="body.sm" color={warning} aria-live="assertive">
          {failed}
        </DText>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.g14, borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  glow: { position: 'absolute', right: -60, top: -90, width: 240, height: 240, pointerEvents: 'none' },
  words: { gap: space.g4 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 },
  chip: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: space.g14,
    borderWidth: 1.5,
    borderRadius: radius.pill,
  },
  own: { borderStyle: 'dashed' },
  disabled: { opacity: 0.5 },
});
