import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { RadioMark } from '@/ui/dev2/settings/choices';
import { radioState } from '@/ui/dev2/settings/radioState';

type Props = { title: string; sub: string; on: boolean; onPress: () => void };

/** One choice of several that share a card. */
export function RadioRow({ title, sub, on, onPress }: Props) {
  const { accentA, faint } = useDev2();
  return (
    <Press
      onPress={onPress}
      popOn={on}
      accessibilityLabel={`${title}. ${sub}`}
      {...radioState(on)}
      style={[styles.row, on && { backgroundColor: accentA(0.07) }]}
    >
      <RadioMark on={on} />
      <View style={styles.words}>
        <DText s="bubble" weight={on ? '600' : '400'}>
          {title}
        </DText>
        <DText s="chip" color={faint}>
          {sub}
        </DText>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    paddingVertical: space.g14,
    paddingHorizontal: space.g16,
  },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
});
