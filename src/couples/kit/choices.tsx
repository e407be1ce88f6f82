/*
 * Controls for a choice: one of several parts, one of a few answers, a colour, or on and off. The
 * code here keeps no choice of its own: it draws the value it is given and reports a press through
 * a callback, so the choice moves once the caller passes a new value back. The segments and the
 * toggle leave the drawing to shared components and supply the colours and sizes. The answers and
 * the swatch are drawn here.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { G, Polygon } from 'react-native-svg';
import { Press } from '@/design/motion/Press';
import { hexPoints } from '@/design/shapes/hexagon';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_COUPLES } from '@/design/tokens/dev2Colours';
import { radius } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';
import { accentGround } from '@/ui/dev2/buttonLook';
import { IconCheck } from '@/ui/dev2/icons';
import { Segments } from '@/ui/dev2/Segmented';
import { radioState } from '@/ui/dev2/settings/radioState';
import { Switch } from '@/ui/parts/Switch';
import { useCouplesInk } from './couplesInk';

type Choice<Key extends string> = { key: Key; label: string };

/**
 * One type parameter ties the three together, so the handler receives the same union of strings
 * that the items and the value are made of.
 */
type ChoiceProps<Key extends string> = {
  items: readonly Choice<Key>[];
  value: Key;
  onChange: (key: Key) => void;
};

type SegmentsProps<Key extends string> = ChoiceProps<Key> & {
  /** Each is as wide as its words need. */
  uneven?: boolean;
};

/** Parts of one screen, side by side. */
export function RoomSegments<Key extends string>(props: SegmentsProps<Key>) {
  const p = useDev2();
  // The caller's props are spread first, so the look set after them can't be overridden from
  // outside.
  return (
    <Segments
      {...props}
      edge={0}
      track={[styles.track, { backgroundColor: p.pageDeep }]}
      pill={accentGround(p)}
      cellHeight={36}
      ink={p.onAccent}
      s="meta"
    />
  );
}

/**
 * The value is taken out before it is declared again, because an intersection with the old type
 * would still forbid null.
 */
type AnswerProps<Key extends string> = Omit<ChoiceProps<Key>, 'value'> & {
  /** Null while there is no answer. */
  value: Key | null;
  bordered?: boolean;
  disabled?: boolean;
};

/** Yes or no, one or the other. */
export function AnswerSwitch<Key extends string>(props: AnswerProps<Key>) {
  const { items, value, onChange, bordered = false, disabled = false } = props;
  const p = useDev2();
  // The dark well would take the words with it on a light ground.
  const well = { backgroundColor: p.theme === 'light' ? p.pageDeep : alpha(DEV2_COUPLES.switchWell, 0.35) };
  return (
    <View style={[styles.answers, well, bordered && { borderWidth: 1, borderColor: p.over(0.06) }]}>
      {items.map(({ key, label }, i) => {
        // Null equals no key, so nothing is picked until there is an answer. A value that matches
        // no item looks the same.
        const isPicked = key === value;
        // A press on the answer that is already picked passes its key again; it doesn't clear it.
        // The first answer gets 1.2 parts of the width, so of two it has 1.2 / 2.2, about 55%. The
        // slop of 2 above and below makes the least height of 40 into 44 for a finger.
        return (
          <Press
            key={key}
            accessibilityRole="button"
            accessibilityLabel={label}
            {...pickedState(isPicked)}
            disabled={disabled}
            onPress={() => onChange(key)}
            hitSlop={{ top: 2, bottom: 2 }}
            style={[
              styles.answer,
              { flex: i === 0 ? 1.2 : 1 },
              isPicked && accentGround(p),
              isPicked && bordered && { boxShadow: shadow.buttonLift(p) },
            ]}
          >
            {isPicked && <IconCheck size={13} strokeWidth={2.6} color={p.onAccent} />}
            <DText
              s="body.sm"
              weight={isPicked ? '600' : '400'}
              color={isPicked ? p.onAccent : p.body}
              numberOfLines={2}
              style={styles.label}
            >
              {label}
            </DText>
          </Press>
        );
      })}
    </View>
  );
}

type SwatchProps = { colour: string; picked: boolean; label: string; onPress: () => void };

/** One colour that the room can have. */
export function HexSwatch({ colour, picked, label, onPress }: SwatchProps) {
  const { text } = useDev2();
  // When picked, the outer hexagon takes the text colour and a smaller one in the swatch's own
  // colour is laid on it, which leaves a ring. The offsets centre it: (30 - 24) / 2 = 3 across and
  // (34 - 27) / 2 = 3.5 down. The drawing is hidden from screen readers, so the label has to name
  // the colour.
  return (
    <Press {...radioState(picked)} accessibilityLabel={label} onPress={onPress} hitSlop={6}>
      <Svg width={30} height={34} aria-hidden>
        <Polygon points={hexPoints(30, 34)} fill={picked ? text : colour} />
        {picked && (
          <G x={3} y={3.5}>
            <Polygon points={hexPoints(24, 27)} fill={colour} />
          </G>
        )}
      </Svg>
    </Press>
  );
}

type ToggleProps = { value: boolean; onChange: (value: boolean) => void; label: string; disabled?: boolean };

/**
 * Kept outside the component, so each render passes the same object. The knob has to stay lower
 * than the track: 20 of 26 leaves 6 to spare.
 */
const toggle = { width: 44, height: 26, knob: 20, corner: 12 };

export function RoomToggle(props: ToggleProps) {
  const { tile2, muted } = useDev2();
  const { toggleKnob } = useCouplesInk();
  const on = { track: DEV2_COUPLES.toggleOn, knob: toggleKnob };
  // The track of a toggle that is on has one colour in both themes, and only its knob follows
  // light and dark. When it is off, both come from the palette.
  const colours = props.value ? on : { track: tile2, knob: muted };
  return <Switch {...props} size={toggle} colours={colours} jumps />;
}

const styles = StyleSheet.create({
  track: { gap: 4 },
  answers: { flexDirection: 'row', gap: 4, padding: 4, borderRadius: radius.md },
  answer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 6,
    borderRadius: radius.tile,
  },
  label: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
});
