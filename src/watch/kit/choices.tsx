/*
 * Offers two pickers, one for who watches and one for subtitles, each built as a radio group. Both
 * are controlled: the picked value comes in as a prop, a press only reports the wanted one, and
 * the mark moves once the caller passes the new value back. One flag per option sets its look and
 * its radio state together, so the two cannot drift apart.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { accentGround } from '@/ui/dev2/buttonLook';
import { chipGround, chipLook } from '@/ui/dev2/Chip';
import { IconPerson } from '@/ui/dev2/icons';
import { radioState } from '@/ui/dev2/settings/radioState';
import { PillButton } from '@/ui/parts/PillButton';

type WithProps = {
  together: boolean;
  /** With whom, as in "everyone". */
  partner: string;
  /**
   * Nothing here holds back a press on the option already picked, so the same value may arrive
   * again.
   */
  onChange: (together: boolean) => void;
  /** How many watch when they do so together. */
  count?: number;
};

/** Whether one watches alone or with the others. */
export function WatchWith({ together, partner, onChange, count = 2 }: WithProps) {
  const p = useDev2();
  // The labels are for screen readers; on screen a cell shows only an icon and its number. A
  // `count` of 12 shows 1 and 12, and names the first cell "Just me"; the default of 2 names it
  // "Watch on my own". The labels also serve as keys, so they must differ.
  const cells = [
    { isTogether: false, people: 1, label: count > 2 ? 'Just me' : 'Watch on my own' },
    { isTogether: true, people: count, label: `Watch with ${partner}` },
  ];
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel="Who watches"
      style={[styles.with, { backgroundColor: p.pageDeep }]}
    >
      {cells.map(({ isTogether, people, label }) => {
        const isPicked = isTogether === together;
        const ink = isPicked ? p.onAccent : p.body;
        // The cell is 36 high, and a hit slop of 4 above and below brings its touch height to 44,
        // the same as its least width.
        return (
          <Press
            key={label}
            {...radioState(isPicked)}
            accessibilityLabel={label}
            hitSlop={{ top: 4, bottom: 4 }}
            onPress={() => onChange(isTogether)}
            style={[styles.cell, isPicked && accentGround(p)]}
          >
            <IconPerson size={15} color={ink} />
            <DText s="meta" weight={isPicked ? '600' : '400'} color={ink} maxFontSizeMultiplier={1.5}>
              {people}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

type SubtitleProps<Key extends string> = {
  /**
   * Keys must be unique. `disabled` stops an option from being chosen, not from being the current
   * value: one that is both still shows as picked.
   */
  options: readonly { key: Key; label: string; disabled: boolean }[];
  value: Key;
  onChange: (key: Key) => void;
};

export function SubtitlePicker<Key extends string>({ options, value, onChange }: SubtitleProps<Key>) {
  const p = useDev2();
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel="Subtitles on this phone" style={styles.subtitles}>
      {options.map(({ key, label, disabled }) => {
        const isPicked = key === value;
        const text = dev2Text('meta', { weight: isPicked ? '600' : '400' });
        // `box` and `text` come after the spread of `chipLook`, so they win over its own. The
        // spoken name gets a prefix because "Off" says little when heard by itself.
        return (
          <PillButton
            key={key}
            {...radioState(isPicked)}
            look={{ ...chipLook(p, isPicked), box: [styles.subtitle, chipGround(p, isPicked)], text }}
            label={label}
            accessibilityLabel={`Subtitles: ${label}`}
            disabled={disabled}
            onPress={() => onChange(key)}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  with: { flexDirection: 'row', gap: space.g4, padding: space.g4, borderRadius: radius.md },
  cell: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.g4,
    minWidth: 44,
    height: 36,
    paddingHorizontal: space.g8,
    borderRadius: radius.tile,
  },
  subtitles: { flexDirection: 'row', flexWrap: 'wrap', gap: space.g8 },
  subtitle: { minHeight: 36, paddingHorizontal: 14 },
});
