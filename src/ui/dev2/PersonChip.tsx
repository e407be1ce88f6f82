/*
 * Draws people as pills with a hexagon for their picture or letter: one to tick in or out, and one
 * that only shows a few words. Both pass the person's details straight on to the hexagon. The one
 * to tick borrows its ground from Chip, so picked people look like other picked chips.
 */
import { StyleSheet, View } from 'react-native';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Tone } from '@/design/tokens/dev2People';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { fromLeft } from '@/design/type/textStyle';
import { PillButton } from '../parts/PillButton';
import { chipGround } from './Chip';
import { IconCheck } from './icons';

/**
 * Reaches the hexagon through a rest spread. A new prop on either chip has to be taken out by
 * name, or it ends up there as well.
 */
type Person = { letter?: string | null; tone?: Dev2Tone; uri?: string | null };
type PersonChipProps = Person & { name: string; picked?: boolean; paused?: boolean; onPress?: () => void };

/** Somebody to tick in or out. Who is paused can only be ticked out. */
export function PersonChip({ name, picked = false, paused = false, onPress, ...person }: PersonChipProps) {
  const p = useDev2();
  // Only somebody paused and not picked is disabled. Once a paused person is ticked out, the chip
  // stays locked until the pause ends. The word "paused" takes the place of the tick, so for them
  // the picked state shows in the ground alone.
  return (
    <PillButton
      accessibilityRole="checkbox"
      aria-checked={picked}
      look={{ box: [styles.person, chipGround(p, picked)], text: [dev2Text('body.sm'), fromLeft], ink: p.text }}
      label={name}
      accessibilityLabel={paused ? `${name}, paused` : name}
      icon={<RingedHex size={28} height={32} {...person} />}
      trailing={
        paused ? (
          <DText s="small" color={p.faint}>
            paused
          </DText>
        ) : (
          picked && <IconCheck size={13} strokeWidth={2.4} color={p.accent.text} />
        )
      }
      disabled={paused && !picked}
      popOn={picked}
      onPress={onPress}
    />
  );
}

/** Somebody with a few words about them. Dim while they are quiet. */
export function LiveChip({ label, dim = false, ...person }: Person & { label: string; dim?: boolean }) {
  const p = useDev2();
  // `accessible` joins the hexagon and the words into one stop for a screen reader.
  return (
    <View accessible style={[styles.live, { backgroundColor: p.fill }, dim && styles.dim]}>
      <Hex size={20} height={23} letterSize={8} {...person} />
      <DText s="small" color={p.body} numberOfLines={1} style={styles.label}>
        {label}
      </DText>
    </View>
  );
}

/**
 * The hexagon of 32 with 4 above and below makes 40, which fits the minimum of 42. The side with
 * the text has the wider padding.
 */
const styles = StyleSheet.create({
  person: { minHeight: 42, paddingVertical: 4, paddingLeft: 4, paddingRight: 12 },
  live: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: '100%',
    paddingVertical: 4,
    paddingLeft: 4,
    paddingRight: 10,
    borderRadius: radius.pill,
  },
  dim: { opacity: 0.6 },
  label: { flexShrink: 1, minWidth: 0 },
});
