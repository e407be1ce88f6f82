/*
 * Draws the answers as a row of cells and puts an accent pill under the picked one. The caller
 * owns the pick: a press only reports its key through onAnswer, and the look changes when a new
 * picked comes in. Each cell hands its layout to the sliding pill, and until that is ready the
 * picked cell paints the accent itself.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, useSlidingPill } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { pickedState } from '@/platform/keys/pickedState';
import { accentGround } from '@/ui/dev2/buttonLook';
import { IconCheck } from '@/ui/dev2/icons';

export type Answers = {
  answers: readonly { key: string; label: string }[];
  /** The key of the answer that was given. */
  picked?: string | null;
  /** Without it the answers can only be read. */
  onAnswer?: (key: string) => void;
};

/**
 * The border width of the well, also taken off the measured position of a cell, so that the pill
 * is placed from inside the border. The first cell lies at 6, border 1 plus padding 5, and the
 * pill goes to 5.
 */
const EDGE = 1;

/** Answers side by side in a recessed well, with a pill under the one that was given. */
export function AnswerWell({ answers, picked, onAnswer }: Answers) {
  const p = useDev2();
  // With enlarged letters the cells share the width by label length instead: "Later" weighs 6 and
  // "Home now" 9. The extra one leaves an empty label a share. This stands after styles.first in
  // the list, so it also replaces that cell's 1.25.
  const { fontScale } = useWindowDimensions();
  const pill = useSlidingPill(picked ?? '', (cell) => ({ ...cell, x: cell.x - EDGE, y: cell.y - EDGE }));
  // Shared by the pill and by the picked cell that stands in for it, so the change from one to the
  // other keeps the same colours and shadow.
  const look = { ...accentGround(p), boxShadow: shadow.picked(p) };
  return (
    <View style={[styles.well, { backgroundColor: p.wellSoft, borderColor: p.wellRule }]}>
      {pill.ready && <Animated.View style={[styles.pill, look, pill.style]} />}
      {answers.map(({ key, label }, index) => {
        // With picked null or left out no key matches, and no cell is marked.
        const isPicked = key === picked;
        const ink = isPicked ? p.onAccent : p.body;
        return (
          <Press
            key={key}
            disabled={!onAnswer}
            onPress={() => onAnswer?.(key)}
            onLayout={pill.onCell(key)}
            accessibilityRole="button"
            {...pickedState(isPicked)}
            style={[
              styles.cell,
              index === 0 && styles.first,
              fontScale > 1 && { flex: label.length + 1 }, // or large letters would shrink to a size for each answer
              isPicked && !pill.ready && look,
            ]}
          >
            {isPicked && <IconCheck size={13} strokeWidth={2.4} color={ink} />}
            <Label text={label} isPicked={isPicked} ink={ink} />
          </Press>
        );
      })}
    </View>
  );
}

/**
 * A component of its own because useFittingLine is a hook: called inside the map, it would run a
 * different number of times whenever the number of answers changed.
 */
function Label({ text, isPicked, ink }: { text: string; isPicked: boolean; ink: string }) {
  return (
    <DText {...useFittingLine()} s="body.sm" weight={isPicked ? '600' : '400'} color={ink} style={styles.label}>
      {text}
    </DText>
  );
}

/**
 * The pill is drawn before the cells and takes no pointer events, so labels stay on top of it and
 * presses reach the cells.
 */
const styles = StyleSheet.create({
  well: { flexDirection: 'row', gap: 6, padding: 5, borderWidth: EDGE, borderRadius: radius.card },
  pill: { borderRadius: radius.md, pointerEvents: 'none' },
  cell: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    height: 40,
    paddingHorizontal: 4,
    borderRadius: radius.md,
  },
  first: { flex: 1.25 },
  label: { flexShrink: 1, minWidth: 0 },
});
