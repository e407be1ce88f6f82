/*
 * Shows a check-in in one of two looks: one with a ringed picture, a split headline and the
 * AnswerWell, the other with a plain picture and separate pills that wrap. CheckinCard chooses the
 * shell, puts the footer below, and passes the remaining props to Emphasised or Washed. In both,
 * the pick stays with the caller: picked marks an answer, a press reports its key, and without
 * onAnswer the answers are disabled.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { Hex, RingedHex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker, SplitHeadline } from '@/design/type/headings';
import { pickedState } from '@/platform/keys/pickedState';
import { WashCard } from '@/ui/dev2/cards';
import { EmphasisCard } from '@/ui/dev2/heroCards';
import { IconFlame } from '@/ui/dev2/icons';
import { AnswerWell, type Answers } from './AnswerWell';
import type { Person } from '../../base/person';

/**
 * Building on Answers lets the emphasised look pass the choices on to AnswerWell without reshaping
 * them.
 */
type Props = Answers & {
  variant?: 'emphasis' | 'wash';
  from: Person;
  when: string;
  question: string;
  /** How the question ends. */
  questionTail?: string;
  footer?: string;
};

/** Somebody asks the user how they are, with the answers to choose from. */
export function CheckinCard({ variant = 'emphasis', footer, ...asked }: Props) {
  const p = useDev2();
  // A missing or empty footer becomes null, so the card's gap adds no blank space below the
  // answers.
  const foot = footer ? (
    <DText s="meta" color={p.muted}>
      {footer}
    </DText>
  ) : null;
  return variant === 'wash' ? (
    <WashCard style={styles.card}>
      <Washed {...asked} />
      {foot}
    </WashCard>
  ) : (
    <EmphasisCard style={styles.card}>
      <Emphasised {...asked} />
      {foot}
    </EmphasisCard>
  );
}

/**
 * With variant and footer left out, what remains after the named props in Emphasised is just what
 * AnswerWell takes.
 */
type AskedProps = Omit<Props, 'variant' | 'footer'>;

/**
 * The name is taken out for the kicker, and the rest of the person is spread onto the picture.
 * Question and tail share one style here, so they are joined by a space into a single text: "How
 * are" and "you?" become "How are you?".
 */
function Washed({ from: { name, ...face }, when, question, questionTail, answers, picked, onAnswer }: AskedProps) {
  const p = useDev2();
  return (
    <>
      <View style={styles.head}>
        <Hex size={22} height={25} letterSize={9} {...face} />
        <Kicker style={styles.line}>{`Check-in from ${name} · ${when}`}</Kicker>
      </View>
      <DText s="title.sheet" accessibilityRole="header" style={styles.question}>
        {questionTail ? `${question} ${questionTail}` : question}
      </DText>
      <View style={styles.pills}>
        {answers.map(({ key, label }) => {
          // Besides its colours, the picked pill changes size, from a least height of 34 to 40 and
          // from 13 to 16 at the sides, so the pills after it can shift or wrap.
          const isPicked = key === picked;
          return (
            <Press
              key={key}
              disabled={!onAnswer}
              onPress={() => onAnswer?.(key)}
              popOn={isPicked}
              hitSlop={4}
              accessibilityRole="button"
              {...pickedState(isPicked)}
              style={[
                styles.pill,
                isPicked && styles.pickedPill,
                { backgroundColor: isPicked ? p.accent.base : p.sunken },
              ]}
            >
              <DText
                s={isPicked ? 'body.sm' : 'meta'}
                weight={isPicked ? '600' : '400'}
                color={isPicked ? p.onAccent : p.body}
              >
                {label}
              </DText>
            </Press>
          );
        })}
      </View>
    </>
  );
}

/**
 * Here answers is the rest of the props, the list together with picked and onAnswer, and is spread
 * whole onto AnswerWell.
 */
function Emphasised({ from: { name, ...face }, when, question, questionTail, ...answers }: AskedProps) {
  const p = useDev2();
  return (
    <>
      <View style={styles.head}>
        <RingedHex size={30} height={34} letterSize={11} {...face} />
        <DText s="body.sm" weight="400" color={p.faint} numberOfLines={2} style={styles.line}>
          <DText s="body.sm" weight="500">
            {name}
          </DText>
          {` is checking in · ${when}`}
        </DText>
        <View style={[styles.flame, { backgroundColor: p.accentA(0.16) }]}>
          <IconFlame size={14} color={p.accent.text} />
        </View>
      </View>
      <SplitHeadline size={30} lead={question} tail={questionTail} />
      <AnswerWell {...answers} />
    </>
  );
}

/**
 * The gap of 8 between pills is twice their hitSlop of 4, so the touch areas of neighbours meet
 * without overlapping. In the head, line takes the spare width, which makes long names wrap and
 * keeps the flame at the end.
 */
const styles = StyleSheet.create({
  card: { gap: 14 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  line: { flex: 1 },
  question: { fontSize: 26, lineHeight: 30 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  pill: { minHeight: 34, paddingHorizontal: 13, borderRadius: radius.pill, justifyContent: 'center' },
  pickedPill: { minHeight: 40, paddingHorizontal: 16 },
  flame: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
