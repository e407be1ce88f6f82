/*
 * Draws three tilted cards: how the user will look to others, the parts of a status, and a
 * check-in with its answers. The last two pass their picking props straight on to the same row of
 * chips, which marks the picked one and reports a press by its key. Nothing is stored here, so a
 * press shows only once the caller passes the new key back.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { Kicker } from '@/design/type/headings';
import { Chip } from '@/ui/dev2/Chip';
import { LineGlyph } from './glyphs';
import { ink } from './inks';
import { ob } from './layout';
import { TiltCard } from './surfaces';
import { OT } from './texts';
import { CardLine, YouHead } from './you';

type YouProps = {
  letter: string;
  uri?: string | null;
  /** In whole percent; none while it isn't known. */
  battery?: number | null;
};

/** How the user's people will see them. */
export function YouCard({ letter, uri, battery = null }: YouProps) {
  // Compared with null, not by truth, so that an empty battery shows as 0% rather than as not
  // shared. The default has already turned a missing value into null.
  const hasBattery = battery !== null;
  return (
    <TiltCard>
      <YouHead letter={letter} uri={uri} title="You" sub="How your people will see you" />
      <View style={ob.cardLines}>
        <CardLine icon={<LineGlyph kind="place" />} label="Place" value="Your neighbourhood, once you share it" quiet />
        <CardLine icon={<LineGlyph kind="feeling" />} label="Feeling" value="Not set yet" quiet />
        <CardLine
          icon={<LineGlyph kind="battery" />}
          label="Battery"
          value={hasBattery ? `${battery}%` : 'Not shared yet'}
          quiet={!hasBattery}
          tabular
        />
      </View>
    </TiltCard>
  );
}

export type Choice = { key: string; label: string };
/**
 * Null, or a key that isn't among the choices, leaves the chips unmarked.
 */
type Picking = { picked: string | null; onPick: (key: string) => void };

/** What a status is made of. */
export function PartsCard({ parts, ...picking }: Picking & { parts: readonly Choice[] }) {
  return (
    <TiltCard>
      <Kicker>Your status</Kicker>
      <Chips choices={parts} {...picking} />
      <OT size={12.5} lh={18} color={useDev2().over(0.7)}>
        Your status has four parts: Place, Feeling, Activity and Battery. Turn any of them off for any circle.
      </OT>
    </TiltCard>
  );
}

/** A check-in as it arrives. */
export function CheckInCard({ answers, ...picking }: Picking & { answers: readonly Choice[] }) {
  return (
    <TiltCard>
      <Kicker>Check-in</Kicker>
      <OT size={30} lh={36} weight="300" color={ink(useDev2())} style={styles.question}>
        Home safe?
      </OT>
      <Chips choices={answers} {...picking} />
    </TiltCard>
  );
}

/**
 * Keys have to be unique in one list: they identify the chips to React, and two alike would both
 * show as picked.
 */
function Chips({ choices, picked, onPick }: Picking & { choices: readonly Choice[] }) {
  return (
    <View style={styles.chips}>
      {choices.map(({ key, label }) => (
        <Chip key={key} small label={label} picked={key === picked} onPress={() => onPick(key)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  question: { marginTop: 6 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 5, rowGap: 8, marginVertical: 12 },
});
