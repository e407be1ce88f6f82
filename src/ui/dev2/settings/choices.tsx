/*
 * Draws one option out of several, as a bare mark or as a card that ends in that mark.
 * `ChoiceCard` holds no state: `on` drives the tint, the weight of the title, the mark and what is
 * read out, all at once. Picking another one is up to the parent, which has to pass a new `on`.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { Row } from '../../parts/Row';
import { edged } from '../buttonLook';
import { RadioCheck } from '../checks';
import { radioState } from './radioState';

/** Marks the chosen one of several. What it stands in takes the press. */
export const RadioMark = ({ on }: { on: boolean }) => <RadioCheck checked={on} />;

type ChoiceProps = { title: string; sub?: string; on: boolean; onPress: () => void };

/** One of several, each on a card of its own. */
export function ChoiceCard({ title, sub, on, onPress }: ChoiceProps) {
  const { accent, accentA, raised, wellRule, text, faint } = useDev2();
  const look = {
    box: [styles.card, on ? edged(accent.wash, accentA(0.5)) : edged(raised, wellRule)],
    title: [dev2Text('row.title', { weight: on ? '600' : '400' }), { color: text }],
    detail: [dev2Text('chip'), styles.sub, { color: faint }],
  };
  // The row itself is the radio.
  return (
    <Row
      look={look}
      title={title}
      detail={sub}
      end={<RadioMark on={on} />}
      onPress={onPress}
      popOn={on}
      {...radioState(on)}
    />
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderRadius: radius.md },
  sub: { marginTop: 2 },
});
