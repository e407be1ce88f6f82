import { StyleSheet, View } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { RadioCheck } from '@/ui/dev2/checks';
import type { Icon } from '@/ui/icon';

type Ask<Key extends string> = { key: Key; title: string; answers: string; icon: Icon };

type Props<Key extends string> = {
  items: readonly Ask<Key>[];
  value: Key | null;
  onChange: (key: Key) => void;
};

/** Questions to choose one of, each with the answers that it offers. */
export function AskCard<Key extends string>({ items, value, onChange }: Props<Key>) {
  const { hair } = useDev2();
  return (
    <Glass radius={radius.lg}>
      <View accessibilityRole="radiogroup" accessibilityLabel="Ask">
        {items.map(({ key, ...item }, i) => (
          <View key={key}>
            {i > 0 && <View style={[styles.hairline, { backgroundColor: hair.soft }]} />}
            <AskRow {...item} isChosen={key === value} onPress={() => onChange(key)} />
          </View>
        ))}
      </View>
    </Glass>
  );
}

type AskRowProps = Omit<Ask<string>, 'key'> & { isChosen: boolean; onPress: () => void };

function AskRow({ title, answers, icon: Icon, isChosen, onPress }: AskRowProps) {
  const { accent, tile, muted } = useDev2();
  const ink = isChosen ? accent.text : muted;
  return (
    <Press
      accessibilityRole="radio"
      accessibilityLabel={`${title}, ${answers}`}
      aria-checked={isChosen}
      onPress={onPress}
      style={styles.row}
    >
      <View style={[styles.tile, { backgroundColor: isChosen ? accent.wash : tile }]}>
        <Icon size={16} strokeWidth={1.7} color={ink} />
      </View>
      <View style={styles.words}>
        <DText s="row.title" weight={isChosen ? '600' : '500'}>
          {title}
        </DText>
        <DText s="meta" color={ink}>
          {answers}
        </DText>
      </View>
      <RadioCheck checked={isChosen} />
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    paddingVertical: space.rowPadY,
    paddingHorizontal: space.rowPadX,
  },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0 },
  hairline: { height: 1, marginLeft: space.rowPadX + size.rowIcon + space.g12 }, // from under the words on
});
