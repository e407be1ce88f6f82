/*
 * Shows the room behind a code together with the switches for what the user would share in it. It
 * keeps no state: the choices come from the parent, and each switch hands a full new set back
 * through onChange.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { GroupCard, PlainCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { pgap } from '@/ui/people/pgap';
import { PKicker } from '@/ui/people/texts';
import { ToggleRow } from '@/ui/people/ToggleRow';
import type { JoinPeek } from '../joinRequests';

/**
 * One feeling switch stands for two consents; the join page sets both glow and activity from it
 * when asking.
 */
type Choices = { place: boolean; feeling: boolean; battery: boolean };

/**
 * The starting position of the switches. Battery is off until the user turns it on.
 */
export const FIRST_CHOICES: Choices = { place: true, feeling: true, battery: false };

type Props = { peek: JoinPeek; choices: Choices; onChange: (choices: Choices) => void };

/** The room that the user may ask to join, and what they would share there. */
export function JoinOffer({ peek: { kind, name, tone }, choices, onChange }: Props) {
  const { muted } = useDev2();
  const isCouple = kind === 'couple';
  // Builds the value and handler for one switch. The other choices are copied unchanged: turning
  // on battery from the first choices gives place true, feeling true, battery true.
  const row = (choice: keyof Choices) => ({
    value: choices[choice],
    onChange: (on: boolean) => onChange({ ...choices, [choice]: on }),
  });
  return (
    <View style={styles.cards}>
      <PlainCard style={styles.room}>
        <PKicker>{isCouple ? 'Your partner' : 'Circle'}</PKicker>
        <View style={styles.name}>
          {isCouple && tone && <Face size={30} name={name} tone={tone} />}
          <DText s="card.lg" numberOfLines={2} aria-live="polite" style={styles.words}>
            {name}
          </DText>
        </View>
        <DText s="body.sm" color={muted}>
          What they’ll see once you join.
        </DText>
      </PlainCard>
      <GroupCard>
        <ToggleRow label="Place" sub="Your neighbourhood, never your address" {...row('place')} />
        <ToggleRow label="Feeling and activity" {...row('feeling')} />
        <ToggleRow label="Battery" {...row('battery')} />
      </GroupCard>
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { marginTop: pgap.card, gap: pgap.cards },
  room: { gap: pgap.note },
  name: { flexDirection: 'row', alignItems: 'center', gap: pgap.row },
  words: { flexShrink: 1 },
});
