/*
 * Draws one roll in two states. Until it has landed, the dice roll in and a waiting line names the
 * roller; afterwards the sum or the meaning takes that line's place. The parent owns the landed
 * flag, and the last die's callback asks it to change.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GMLine } from '@/games/kit/gm/gmTexts';
import { GText } from '@/games/kit/look/GText';
import { useGM } from '@/games/kit/look/gameLook';
import { Die3D } from '@/games/kit/pieces/Die3D';
import { RollingNumber } from '@/ui/classic/dates/RollingNumber';
import { type CoupleRoll, meaning, sumOf } from './rolls';

type Props = {
  /**
   * The newest of the list; undefined while there is none.
   */
  roll: CoupleRoll | undefined;
  /** "You", or the partner's name. */
  who: string;
  mine: boolean;
  /**
   * False makes the dice roll in and holds the result back.
   */
  landed: boolean;
  /** Another roll has been asked for. */
  rolling: boolean;
  /**
   * Goes to the last die alone, and just while the roll hasn't landed, so three dice don't report
   * three landings.
   */
  onLanded: () => void;
};

/** Between the throws of two dice, in ms. */
const APART = 90;

/** The newest roll, as it falls, and what it means once it lies. */
export function RollStage({ roll, who, mine, landed, rolling, onLanded }: Props) {
  const { title } = useGM();
  // Three dice with two gaps of 28 take 242 at size 62, and 260 at 68.
  const ofThree = useWindowDimensions().width < 350 ? 62 : 68; // or the first would fly out of the window
  if (!roll) return <GMLine>No rolls yet.</GMLine>;
  const { id, kind, faces } = roll;
  const isClassic = kind === 'dice';
  // Three classic dice read "You rolled 3 and 4 and 6." The line is laid out while invisible, so
  // nothing shifts when it appears.
  const thrown = isClassic ? `${who} rolled ${faces.join(' and ')}.` : `${who} rolled.`;
  return (
    <View style={styles.stage}>
      <View style={styles.dice}>
        {faces.map((face, die) => (
          <Die3D
            key={die}
            value={face}
            rollKey={`${id}:${die}`}
            rollIn={!landed}
            rolling={rolling}
            delay={die * APART}
            size={faces.length > 2 ? ofThree : 84}
            onLanded={die === faces.length - 1 && !landed ? onLanded : undefined}
          />
        ))}
      </View>
      <View aria-live="polite" style={styles.said}>
        {!landed ? (
          <GMLine>{mine ? 'Your roll…' : `${who}'s roll…`}</GMLine>
        ) : isClassic ? (
          <RollingNumber key={id} value={sumOf(roll)} variant="display.hero" rollIn />
        ) : (
          <GText size={22} lh={28} weight="600" center color={title}>
            {meaning(roll)}
          </GText>
        )}
      </View>
      <View aria-hidden={!landed} style={!landed && styles.hidden}>
        <GMLine>{thrown}</GMLine>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { alignItems: 'center', gap: 12, paddingTop: 46 },
  dice: { flexDirection: 'row', gap: 28 },
  said: { minHeight: 60, alignItems: 'center', justifyContent: 'center', marginTop: 26 },
  hidden: { opacity: 0 },
});
