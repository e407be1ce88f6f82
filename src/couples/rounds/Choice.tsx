/*
 * Draws one answer as a pressable card, and the word that stands between two of them. The card is
 * emphasised when it is first or selected; a note goes under the label and into what a screen
 * reader says.
 */
import { StyleSheet } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';
import { RoomCard, RoomEmphasis } from '../kit/cards';
import { roomType } from '../kit/plans/sizes';

type Props = {
  label: string;
  /** Without it the choice can't be made. */
  onPress?: () => void;
  first?: boolean;
  note?: string;
  /**
   * Leave it undefined for a plain answer: only a defined value, false included, makes the card
   * report a picked state.
   */
  selected?: boolean;
};

/** An answer to be picked. */
export function Choice({ label, onPress, first = false, note, selected }: Props) {
  const { body } = useDev2();
  const Card = first || selected ? RoomEmphasis : RoomCard;
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={note ? `${label}. ${note}` : label}
      {...(selected !== undefined && pickedState(selected))}
      disabled={!onPress}
      onPress={onPress}
    >
      <Card>
        <DText style={[roomType.title18, styles.centred]}>{label}</DText>
        {note && (
          <DText s="body.sm" color={body} aria-live="polite" style={styles.centred}>
            {note}
          </DText>
        )}
      </Card>
    </Press>
  );
}

export function Or() {
  const { muted } = useDev2();
  return (
    <DText s="body.sm" color={muted} style={styles.centred}>
      or
    </DText>
  );
}

const styles = StyleSheet.create({ centred: { textAlign: 'center' } });
