/*
 * Offers a chip for each feeling in `FEELING_OPTIONS`, and one more that leads to a feeling of the
 * user's own. The card keeps no state: the parent says which feeling is current, which is being
 * saved and what went wrong, and hears of presses through `onPick` and `onOwn`. A press therefore
 * changes nothing here until the parent passes new props.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { feelingColour } from '@/design/tokens/dev2People';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { pickedState } from '@/platform/keys/pickedState';
import type { GlowKey } from '@/rooms/ledger/presence';
import { glowLabel } from '@/presence/presenceWords';
import { Card } from '@/ui/dev2/cards';
import { PillButton } from '@/ui/parts/PillButton';
import { FEELING_OPTIONS } from './feelings';

type Props = {
  current: GlowKey | null;
  /** The one that is being saved. */
  busy: GlowKey | null;
  /**
   * Rests the feelings, but not "+ Your own", which stays open to a press.
   */
  disabled: boolean;
  /** What becomes of it. */
  line: string;
  onPick: (key: GlowKey) => void;
  onOwn: () => void;
  /**
   * Null when there is nothing to report. Any text appears below the chips and is announced at
   * once, since the region is assertive.
   */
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
          // The colours depend on the theme as well as the feeling, so they are worked out at each
          // render.
          const { dot, bg, fg } = feelingColour(colourOf, theme);
          const isPicked = key === current;
          // While one feeling is being saved the others rest, so a second choice can't overtake
          // it. The one being saved is not rested by this, and shows "One moment" instead.
          const isResting = disabled || (busy !== null && busy !== key);
          // Kept apart from the visible text, so a screen reader still hears which feeling it is
          // while the chip says "One moment".
          const label = glowLabel(key);
          return (
            <PillButton
              key={key}
              {...pickedState(isPicked)}
              look={{
                box: [styles.chip, { backgroundColor: bg, borderColor: isPicked ? dot : 'transparent' }],
                text: dev2Text('chip', { weight: isPicked ? '600' : '400' }),
                ink: fg,
              }}
              label={busy === key ? 'One moment' : label}
              accessibilityLabel={`Feeling ${label} until midnight`}
              disabled={isResting}
              popOn={isPicked}
              onPress={() => onPick(key)}
            />
          );
        })}
        <PillButton
          look={{
            box: [styles.chip, styles.own, { borderColor: accentA(0.6) }],
            text: dev2Text('chip'),
            ink: accent.text,
          }}
          label="+ Your own"
          accessibilityLabel="Your own feeling, an activity and how long"
          onPress={onOwn}
        />
      </View>
      {failed !== null && (
        <DText s="body.sm" color={warning} aria-live="assertive">
          {failed}
        </DText>
      )}
    </Card>
  );
}

/**
 * The glow comes first in the card and so lies beneath the words. It reaches 60 past the right
 * edge and 90 above the top, where `overflow` cuts it off, and it lets touches through. The border
 * of a chip is 1.5 wide even when transparent, so picking one moves nothing.
 */
const styles = StyleSheet.create({
  card: { gap: space.g14, borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  glow: { position: 'absolute', right: -60, top: -90, width: 240, height: 240, pointerEvents: 'none' },
  words: { gap: space.g4 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 },
  chip: { minHeight: 40, paddingHorizontal: space.g14, borderWidth: 1.5 },
  own: { borderStyle: 'dashed' },
});
