/*
 * Draws a check-in as a card on a gradient ground: who is asking, the question as a two-part
 * title, and a bar with one button per answer. The picked answer lives in the card's own state, so
 * a press first marks it here and then tells the caller through onAnswer. From then on the buttons
 * are disabled, which is how a second answer is kept out while the card stays mounted. No prop
 * carries an earlier pick in, so a fresh mount starts unanswered.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text as PlainText, View } from 'react-native';
import { flareAnswerLabel } from '@/backend/models/checkIns';
import type { ToneKey } from '@/backend/models/tone';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, layout, radius, space } from '@/design/tokens/sizes';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { pickedState } from '@/platform/keys/pickedState';
import { SplitTitle } from '@/ui/classic/titles';
import { IconCircles } from '@/ui/dev2/icons';
import { ToneHex } from './ToneHex';

type Props = {
  from: string;
  fromUserId: string | null;
  tone?: ToneKey;
  time?: string;
  title: string;
  /** As they are stored. */
  answers: readonly string[];
  onAnswer?: (answer: string) => void;
};

/** A check-in with its answers. The first one given stands. */
export function CheckInCard({ from, fromUserId, tone, time, title, answers, onAnswer }: Props) {
  const { c } = useTheme();
  // Null means unanswered, and only then are the buttons open. Nothing here sets it back to null.
  const [picked, pick] = useState<string | null>(null);
  // The last word becomes the strong part of the title: "Home safe?" has its last space at 4,
  // which gives "Home" and "safe?". A title of one word gives -1. Math.max turns that into an
  // empty lead, because slice(0, -1) would repeat the word without its last letter, and slice(0)
  // keeps the whole word as the strong part.
  const end = title.lastIndexOf(' ');
  const ground = `linear-gradient(160deg, ${c['gold.wash']}, ${c['bg.raised']}, ${c['bg.page']})`;

  // The stored key, not the phrase on the button, goes into the state and out to the caller.
  // Without onAnswer the card still marks the pick.
  function answer(key: string) {
    pick(key);
    onAnswer?.(key);
  }

  return (
    <View style={[styles.card, { borderColor: c['gold.wash.rule'] }, backgroundImage(ground)]}>
      <View style={styles.head}>
        <ToneHex userId={fromUserId} letter={from} tone={tone} size={30} />
        <Text variant="meta" color={c['text.muted']} numberOfLines={2} style={styles.who}>
          {from}
          <PlainText style={[faceOf('600'), { color: c['text.primary'] }]}>
            {' is checking in'}
            {time && ` · ${time}`}
          </PlainText>
        </Text>
        <View style={[styles.beacon, { backgroundColor: c['gold.wash'] }]}>
          <IconCircles size={icon.sm} color={c['gold.text']} />
        </View>
      </View>
      <SplitTitle lead={title.slice(0, Math.max(0, end))} strong={title.slice(end + 1)} variant="display.name" />
      <View style={[styles.bar, { backgroundColor: c['bg.sunken'] }]}>
        {answers.map((key, index) => (
          <Answer
            key={key}
            phrase={flareAnswerLabel(key)}
            share={index === 0 ? 1.25 : 1}
            state={picked === null ? 'open' : picked === key ? 'picked' : 'passed'}
            onPress={() => answer(key)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The share is a flex weight: of three answers the first gets 1.25 of 3.25 parts, about 38% of the
 * width they divide.
 */
type AnswerProps = { phrase: string; share: number; state: 'open' | 'picked' | 'passed'; onPress: () => void };

function Answer({ phrase, share, state, onPress }: AnswerProps) {
  const { c } = useTheme();
  // A passed answer keeps the colours of an open one and differs by its half opacity.
  const isPicked = state === 'picked';
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Answer: ${phrase}`}
      {...pickedState(isPicked)}
      disabled={state !== 'open'}
      onPress={onPress}
      style={({ pressed }) => [
        styles.answer,
        { flex: share, backgroundColor: c[isPicked ? 'gold' : pressed ? 'plate.tint' : 'bg.raised'] },
        state === 'passed' && styles.passed,
      ]}
    >
      <Text
        variant="meta"
        weight={isPicked ? '600' : '500'}
        color={c[isPicked ? 'bg.page' : 'text.primary']}
        numberOfLines={2}
        style={styles.phrase}
      >
        {phrase}
      </Text>
    </Pressable>
  );
}

/**
 * The minWidth of 0 lets the name and the answers become narrower than their text on the web, so
 * long ones wrap instead of widening the row.
 */
const styles = StyleSheet.create({
  card: {
    gap: space[8],
    padding: layout.cardPadding,
    borderWidth: control.hairline,
    borderRadius: radius.xl,
    overflow: 'hidden',
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space[5] },
  who: { flex: 1, minWidth: 0 },
  beacon: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  bar: { flexDirection: 'row', gap: space[2], padding: space[2], borderRadius: radius.lg },
  answer: {
    minWidth: 0,
    minHeight: control.touchMin,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space[3],
    borderRadius: radius.md,
  },
  passed: { opacity: 0.5 },
  phrase: { textAlign: 'center' },
});
