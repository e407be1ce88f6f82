/*
 * Small parts for the screens of plans and ideas: lines about a place or a partner, tiles and
 * pills to pick from, a field that adds to a list, and texts for a date. They hold no state of
 * their own: what is picked, counted or written comes in as props, and presses and typing go out
 * through callbacks. Colours are read from the room's theme on each render, and `pickedGround`
 * gives tiles and pills the same look when they are picked.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CountRoll } from '@/design/motion/CountRoll';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { pickedState } from '@/platform/keys/pickedState';
import { IconPin } from '@/ui/classic/icons';
import { edged } from '@/ui/dev2/buttonLook';
import { IconCheck, IconPlus } from '@/ui/dev2/icons';
import { PillButton } from '@/ui/parts/PillButton';
import { RoundButton } from '@/ui/parts/RoundButton';
import { TextField } from '@/ui/parts/TextField';
import { accentInk, useCouplesInk } from '../couplesInk';
import { StripeBox } from '../media';
import { PairHex, type PairPerson } from '../PairHex';

/**
 * The text may shrink below its natural width, so a long place is cut to one line instead of
 * pushing out of the row.
 */
export function PlaceLine({ place }: { place: string }) {
  const { word } = useCouplesInk();
  return (
    <View style={styles.place}>
      <IconPin size={13} color={word} />
      <DText s="meta" numberOfLines={1} style={styles.shrinking}>
        {place}
      </DText>
    </View>
  );
}

/** Whether the partner comes along. */
export function GoingRow({ partner, line, going }: { partner: PairPerson; line: string; going: boolean }) {
  // `line` is shown as given and isn't derived from `going`, which only adds the check mark. The
  // caller has to keep the two in agreement.
  const { over, page } = useDev2();
  const { verified } = useCouplesInk();
  return (
    <View style={[styles.going, { borderColor: over(0.08) }]}>
      <PairHex person={partner} w={24} h={27} inner={{ w: 20, h: 23 }} letterSize={9} />
      <DText s="meta" style={styles.fill}>
        {line}
      </DText>
      {going && (
        <View style={[styles.check, { backgroundColor: verified }]}>
          <IconCheck size={8} strokeWidth={4} color={page} />
        </View>
      )}
    </View>
  );
}

/**
 * Both cases have an edge, only in different colours.
 */
const pickedGround = (p: Dev2Palette, picked: boolean) =>
  picked ? edged(p.chip, p.accentA(0.45)) : edged(p.raised, p.hair.base);

type IdeaProps = {
  /**
   * A function and not a finished element, because the colour depends on `picked`: the ink for the
   * accent when it is, the accent's own ink when it isn't.
   */
  icon: (colour: string) => ReactNode;
  label: string;
  /** How many are kept. */
  count: number;
  /**
   * Set by the caller; a press only reports, and nothing changes until this does.
   */
  picked: boolean;
  onPress: () => void;
};

/** A kind of ideas, three in a row. */
export function IdeaTile({ icon, label, count, picked, onPress }: IdeaProps) {
  // The accessible label stands in for the texts inside, so the count is repeated in it: "Films"
  // with 3 kept reads "Films, 3 saved".
  const p = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${label}, ${count} saved`}
      {...pickedState(picked)}
      onPress={onPress}
      style={[styles.idea, pickedGround(p, picked)]}
    >
      <View style={[styles.ideaIcon, { backgroundColor: picked ? p.accent.base : p.pageDeep }]}>
        {icon(picked ? p.onAccent : accentInk(p))}
      </View>
      <DText s="meta" weight={picked ? '600' : '500'} numberOfLines={1}>
        {label}
      </DText>
      <CountRoll value={count} s="small" color={picked ? p.body : p.faint} />
    </Press>
  );
}

type AddProps = {
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  label: string;
  /** The keyboard's own key calls it for an empty text, too. */
  onAdd: () => void;
};

/** A line to write in that adds to a list. */
export function QuickAdd({ onAdd, ...input }: AddProps) {
  // `onAdd` is taken out of the props because it goes to two places, the button and the keyboard's
  // key; the rest goes to the field as it is. Submitting doesn't take the focus away, so several
  // things can be added in a row. The text isn't cleared here: the owner has to empty `value`
  // after adding.
  const p = useDev2();
  const field = {
    box: styles.addField,
    focused: {},
    text: [styles.addText, { color: p.text }],
    placeholder: p.faint,
    cursor: p.accent.base,
    selection: p.accentA(0.4),
  };
  // The button is disabled while the trimmed text is empty, but the keyboard's key has no such
  // check. With a value of two spaces the button refuses, while Enter still calls `onAdd`, which
  // therefore has to cope with blank text.
  const button = { size: 34, box: { backgroundColor: p.accent.base }, ink: p.onAccent, dim: 0.55 };
  return (
    <View style={[styles.add, { borderColor: p.hair.base }]}>
      <TextField
        {...input}
        look={field}
        maxLength={120}
        returnKeyType="done"
        submitBehavior="submit"
        blurOnSubmit={false} // the same for a browser
        onSubmitEditing={onAdd}
      />
      <RoundButton look={button} label="Add" onPress={onAdd} disabled={input.value.trim() === ''}>
        <IconPlus size={16} strokeWidth={2.2} color={p.onAccent} />
      </RoundButton>
    </View>
  );
}

/**
 * Takes no picture: it shows the room's own stripes in a square of 44.
 */
export const IdeaThumb = () => <StripeBox style={styles.thumb} />;

/**
 * All but `picked` is handed to `PillButton` untouched.
 */
type PillProps = { label: string; picked: boolean; onPress: () => void; accessibilityLabel?: string };

/** One of several filters. */
export function PickPill({ picked, ...button }: PillProps) {
  // Being picked shows in the ground, the weight and the ink, and `pickedState` tells it to
  // assistive technology, so it doesn't rest on colour alone.
  const p = useDev2();
  const look = {
    box: [styles.pill, pickedGround(p, picked)],
    text: dev2Text('meta', { weight: picked ? '600' : '400' }),
    ink: picked ? p.text : p.body,
  };
  return <PillButton {...button} {...pickedState(picked)} look={look} />;
}

export function DateTitle({ children }: { children: ReactNode }) {
  // One line, plus whatever `useRoomyLine` allows: 0 from it gives one line, 1 gives two. Being a
  // hook, it has to be called on every render.
  const lines = useRoomyLine() + 1;
  return (
    <DText weight="600" numberOfLines={lines} style={styles.title}>
      {children}
    </DText>
  );
}

/**
 * Tabular figures are equally wide, so the time keeps its width when a digit changes.
 */
export function DateClock({ children }: { children: ReactNode }) {
  return (
    <DText tabular style={styles.clock}>
      {children}
    </DText>
  );
}

/**
 * Three ideas at a basis of 30% take 90% of the row and grow into what the gaps leave. A fourth
 * would not fit beside them, so the parent has to wrap if there are more.
 */
const styles = StyleSheet.create({
  place: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  shrinking: { flexShrink: 1, minWidth: 0 },
  going: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    marginTop: 14,
    paddingTop: 12,
    borderTopWidth: 1,
  },
  fill: { flex: 1, minWidth: 0 },
  check: { width: 14, height: 14, borderRadius: 7, alignItems: 'center', justifyContent: 'center' },
  idea: { flexBasis: '30%', flexGrow: 1, gap: 4, padding: 12, borderRadius: radius.md },
  ideaIcon: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: 4,
    borderRadius: radius.tile,
  },
  add: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingTop: 10, borderTopWidth: 1 },
  addField: { flex: 1, minHeight: 44 },
  addText: { fontSize: 13.5, ...faceOf('400') },
  thumb: { width: 44, height: 44, borderRadius: radius.tile },
  pill: { minHeight: 35, paddingVertical: 8, paddingHorizontal: 14 },
  title: { marginTop: 4, fontSize: 22, lineHeight: 27 },
  clock: { fontSize: 30, lineHeight: 32 },
});
