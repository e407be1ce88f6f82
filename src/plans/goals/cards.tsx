/*
 * Draws the panels of a goals screen: a summary with a ring, a card for a goal with its progress,
 * and a dashed card that starts another. They keep no state of their own: figures and words arrive
 * as props, and presses go back through the callbacks. Percentages are whole figures such as 40,
 * not fractions, and a null one takes the ring and the bar off a goal's card.
 */
import { StyleSheet, View } from 'react-native';
import { counted } from '@/counted';
import { FillBar, Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { IconPlus } from '@/ui/dev2/icons';
import { IconTile } from '@/ui/dev2/settings/IconTile';
import { Pill, Pills } from '@/ui/dev2/settings/Pill';
import { Card, HeroBox } from '@/ui/dev2/settings/surfaces';
import { Kicker } from '@/ui/dev2/settings/texts';
import { useNews } from '@/ui/useNews';
import { reachedLine } from '../data/goalWords';
import { Ring } from './Ring';

/** How far all goals are that have a target. */
export function GoalsHero({ pct, count }: { pct: number; count: number }) {
  const { body } = useDev2();
  const goals = counted(count, 'goal');
  // One accessible group, so that a screen reader gets the whole sentence instead of the ring's
  // figure and the texts one by one.
  return (
    <View accessible role="group" accessibilityLabel={`${pct} percent across ${goals}`}>
      <HeroBox>
        <View style={styles.hero}>
          <Ring pct={pct} size={84} figure={`${pct}%`} figureSize={20} />
          <View style={styles.words}>
            <DText s="card.title">Across {goals}</DText>
            <DText s="meta" color={body}>
              Added up from what everyone put in.
            </DText>
          </View>
        </View>
      </HeroBox>
    </View>
  );
}

type GoalCardProps = {
  /** What kind of goal it is, in words. */
  kind?: string;
  title: string;
  /**
   * Null where there is no share to show; `line` then stands alone. The bar divides by 100, so 40
   * fills 0.4 of it.
   */
  pct: number | null;
  line: string;
  isReached: boolean;
  /**
   * The label is also the React key of its pill, so no two on a card may be the same.
   */
  adds: { label: string; onPress: () => void }[];
  onPress: () => void;
};

export function GoalCard({ kind, title, pct, line, isReached, adds, onPress }: GoalCardProps) {
  const palette = useDev2();
  // A hook has to run on every render, so the condition sits in its argument and not around the
  // call.
  useNews(isReached ? reachedLine(title) : null);
  // The visible words are hidden from screen readers, so this label speaks for them: "Boat. 40%,
  // two to go", or "Boat. Two to go" without a percentage.
  const label = pct === null ? `${title}. ${line}` : `${title}. ${pct}%, ${line}`;
  // The press area comes last in the row and covers it, so a press on the words or the ring opens
  // the goal. The pills stand outside that row, or the area would lie over them too.
  return (
    <Card>
      <View style={styles.goal}>
        <View aria-hidden style={styles.words}>
          {kind && <Kicker>{kind}</Kicker>}
          <DText s="card.title">{title}</DText>
          <DText s="meta" color={palette.body} tabular>
            {pct === null ? line : `${pct}% · ${line}`}
          </DText>
          {pct !== null && (
            <View style={[styles.bar, { backgroundColor: palette.over(0.08) }]}>
              <FillBar
                frac={pct / 100}
                color={palette.accent.base}
                style={[styles.fill, backgroundImage(gradient.progress(palette))]}
              />
            </View>
          )}
        </View>
        {pct !== null && <Ring pct={pct} size={44} figure={String(pct)} figureSize={10.5} />}
        <Press
          accessibilityRole="button"
          accessibilityLabel={label}
          onPress={onPress}
          style={StyleSheet.absoluteFill}
        />
      </View>
      <Pills>
        {adds.map((add) => (
          <Pill key={add.label} {...add} accessibilityLabel={`${add.label} to ${title}`} />
        ))}
      </Pills>
    </Card>
  );
}

export function AddGoalCard({ label, onPress }: { label: string; onPress: () => void }) {
  const { accent } = useDev2();
  return (
    <Press accessibilityRole="button" accessibilityLabel={label} onPress={onPress}>
      <Card dashed style={styles.add}>
        <IconTile icon={IconPlus} tone="wash" />
        <DText s="row.title" color={accent.text} style={styles.words}>
          {label}
        </DText>
      </Card>
    </Press>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  words: { flex: 1, minWidth: 0, gap: space.g4 },
  goal: { flexDirection: 'row', alignItems: 'flex-start', gap: space.g12 },
  bar: { height: 6, marginTop: space.g6, borderRadius: radius.pill, overflow: 'hidden' },
  fill: { borderRadius: radius.pill },
  add: { flexDirection: 'row', alignItems: 'center' },
});
