/*
 * Draws one radio choice by dressing the general Row with its own look. It holds no choice itself:
 * the caller says which row is on, and sees to it that the others are off.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { RadioMark } from '@/ui/dev2/settings/choices';
import { radioState } from '@/ui/dev2/settings/radioState';
import { Row } from '@/ui/parts/Row';

type Props = { title: string; sub: string; on: boolean; onPress: () => void };

/** One choice of several that share a card. */
export function RadioRow({ title, sub, on, onPress }: Props) {
  const { accentA, text, faint } = useDev2();
  // The chosen row stands out by a light wash and heavier title, besides its mark. False in the
  // box list is simply no style.
  const look = {
    box: [styles.row, on && { backgroundColor: accentA(0.07) }],
    title: [dev2Text('bubble', { weight: on ? '600' : '400' }), { color: text }],
    detail: [dev2Text('chip'), styles.sub, { color: faint }],
  };
  return (
    <Row
      look={look}
      icon={<RadioMark on={on} />}
      title={title}
      detail={sub}
      end={null}
      onPress={onPress}
      popOn={on}
      {...radioState(on)}
    />
  );
}

/**
 * The spacing is inside the row, so the wash reaches the card's edges.
 */
const styles = StyleSheet.create({
  row: { gap: space.g12, paddingVertical: space.g14, paddingHorizontal: space.g16 },
  sub: { marginTop: space.g2 },
});
