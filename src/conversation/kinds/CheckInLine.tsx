/*
 * Draws a check-in card that shows either chips to answer with or the answer that was given. Which
 * of the two it is depends on `answered` alone: null, undefined and an empty string all leave the
 * chips standing. A press just reports the stored answer through `onAnswer`, and the card changes
 * once the caller passes that answer back as `answered`.
 */
import { StyleSheet, View } from 'react-native';
import { flareAnswerLabel } from '@/backend/models/checkIns';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Chip } from '@/ui/classic/Chip';
import { Kicker } from '@/ui/classic/titles';
import type { LineOf } from './bubbleLine';

/**
 * Answers travel in their stored form and become words through `flareAnswerLabel` at the moment
 * they are drawn. Without `onAnswer` the chips still show, but a press does nothing.
 */
type Props = { m: LineOf<'flare'>; answered?: string | null; onAnswer?: (answer: string) => void };

/** Somebody's check-in, with the answers to choose from or the one that was given. */
export function CheckInLine({ m, answered, onAnswer }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: c['gold.wash'], borderColor: c['gold.wash.rule'] }]}>
      <Kicker accent>Check-in from {m.from}</Kicker>
      <Text variant="display.3" style={styles.title}>
        {m.title}
      </Text>
      {answered ? (
        <Text variant="meta" color={c['gold.text']} accessibilityLiveRegion="polite" style={styles.answered}>
          You answered: {flareAnswerLabel(answered)}.
        </Text>
      ) : (
        <View style={styles.answers}>
          {m.answers.map((answer) => (
            <Chip
              key={answer}
              variant="gold"
              label={flareAnswerLabel(answer)}
              onPress={() => onAnswer?.(answer)}
              style={{ backgroundColor: c['bg.raised'] }} // its own ground is the card's
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: space[9], borderWidth: control.hairline, borderRadius: radius.lg },
  title: { marginTop: space[3] },
  answered: { marginTop: space[6] },
  answers: { marginTop: space[7], flexDirection: 'row', flexWrap: 'wrap', gap: space[4] },
});
