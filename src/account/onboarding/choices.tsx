/*
 * Draws three kinds of line for the forms: a password rule with its mark, one choice of a radio
 * group, and a promise beside a shield. None of them holds what is chosen or met; the caller
 * passes that in, and a press on a radio row goes back through its handler. Colours are worked out
 * from the palette at each render, while the sizes sit in one style sheet at the end.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSelectPop } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { dev2Tone } from '@/design/tokens/dev2People';
import { FirstLine } from '@/design/type/FirstLine';
import { ObShield, ObTick } from './icons';
import { errInk, ink } from './inks';
import { OT } from './texts';

type CheckProps = { state: 'met' | 'open' | 'refused'; label: string };

/**
 * Screen readers get the state in words, since mark and colour say nothing to them: an open rule
 * labelled "A number" is read as "A number, not yet". A new state needs its words here too.
 */
const spoken = { met: 'done', open: 'not yet', refused: 'not met' };

/** One rule that a password has to meet. */
export function CheckLine({ state, label }: CheckProps) {
  const palette = useDev2();
  // A refusal colours both the ring and the words. On screen a met rule differs from an open one
  // only by its filled mark; the words keep the plain ink.
  const isRefused = state === 'refused';
  return (
    <View accessible role="group" accessibilityLabel={`${label}, ${spoken[state]}`} style={styles.check}>
      <FirstLine lineHeight={18}>
        {state === 'met' ? (
          <View style={[styles.checkMark, { backgroundColor: DEV2_BASE.dark.success }]}>
            <ObTick size={10} strokeWidth={3.2} color={dev2Tone('sage', palette).bg} />
          </View>
        ) : (
          <View
            style={[styles.checkMark, styles.ring, { borderColor: isRefused ? errInk(palette) : palette.over(0.35) }]}
          />
        )}
      </FirstLine>
      <OT size={13} lh={18} color={isRefused ? errInk(palette) : ink(palette)} style={styles.words}>
        {label}
      </OT>
    </View>
  );
}

type RadioProps = {
  selected: boolean;
  title: string;
  note: string;
  onPress: () => void;
  /** A hairline above, between it and the row before. */
  rule?: boolean;
};

/** One choice of several; a view of the role "radiogroup" holds them. */
export function RadioRow({ selected, title, note, onPress, rule = false }: RadioProps) {
  const palette = useDev2();
  const { accent, onAccent, over } = palette;
  // The pop follows the selection and stands last in the mark's styles, so its values win over
  // those before it.
  const pop = useSelectPop(selected);
  return (
    <>
      {rule && <View style={[styles.rule, { backgroundColor: over(0.08) }]} />}
      <Press
        onPress={onPress}
        accessibilityRole="radio"
        accessibilityState={{ checked: selected }}
        aria-checked={selected}
        accessibilityLabel={`${title}. ${note}`}
        style={styles.radio}
      >
        <Animated.View
          style={[
            styles.radioMark,
            selected ? { backgroundColor: accent.lightest } : [styles.ring, { borderColor: over(0.35) }],
            pop,
          ]}
        >
          {selected && <ObTick size={12} strokeWidth={3} color={onAccent} />}
        </Animated.View>
        <View style={styles.words}>
          <OT size={15} lh={20} weight="600" color={ink(palette)}>
            {title}
          </OT>
          <OT size={12.5} lh={18} color={over(0.7)}>
            {note}
          </OT>
        </View>
      </Press>
    </>
  );
}

/** What the app promises about the choice above. */
export function PinPromise({ children }: { children: ReactNode }) {
  const quiet = useDev2().over(0.7);
  return (
    <View style={styles.promise}>
      <FirstLine lineHeight={17}>
        <ObShield size={15} color={quiet} />
      </FirstLine>
      <OT size={12.5} lh={17} color={quiet} style={styles.words}>
        {children}
      </OT>
    </View>
  );
}

/**
 * Both marks are circles because the radius is half the side, 9 of 18 and 11 of 22. The ring's
 * border is drawn inside that size, so a mark doesn't grow or shrink between ring and filled. The
 * minWidth of 0 lets long words wrap beside a mark instead of pushing past the edge.
 */
const styles = StyleSheet.create({
  words: { flex: 1, minWidth: 0 },
  ring: { borderWidth: 1.5 },
  check: { flexDirection: 'row', gap: 10 },
  checkMark: { width: 18, height: 18, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
  rule: { height: 1, marginHorizontal: 16 },
  radio: { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 16, paddingVertical: 14 },
  radioMark: { width: 22, height: 22, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  promise: { flexDirection: 'row', gap: 8 },
});
