/*
 * Draws a card of questions as a group of radio buttons. The choice isn't kept here: `AskCard`
 * marks the row whose key equals `value` and hands the key of a pressed row to `onChange`, so the
 * mark moves only when the caller passes a new `value`. `AskRow` knows nothing of the others, only
 * whether it is chosen itself.
 */
import { StyleSheet, View } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { RadioCheck } from '@/ui/dev2/checks';
import type { Icon } from '@/ui/icon';
import { Row } from '@/ui/parts/Row';

/**
 * `Key` runs through the items, the value and the callback, so a caller with a narrow union gets
 * that same union back from `onChange`.
 */
type Ask<Key extends string> = { key: Key; title: string; answers: string; icon: Icon };

type Props<Key extends string> = {
  items: readonly Ask<Key>[];
  /**
   * Null while nothing is chosen; then no row is marked.
   */
  value: Key | null;
  /**
   * Also called when the row that is already chosen is pressed, with the same key again.
   */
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

/**
 * `key` is left out because React keeps a prop of that name to itself; the row would never receive
 * it.
 */
type AskRowProps = Omit<Ask<string>, 'key'> & { isChosen: boolean; onPress: () => void };

function AskRow({ title, answers, icon: Icon, isChosen, onPress }: AskRowProps) {
  const { accent, tile, muted, text } = useDev2();
  // One colour for both the icon and the answers, so that they change together when the row is
  // chosen.
  const ink = isChosen ? accent.text : muted;
  const look = {
    box: styles.row,
    title: [dev2Text('row.title', { weight: isChosen ? '600' : '500' }), { color: text }],
    detail: [dev2Text('meta'), { color: ink }],
  };
  // The whole row is the radio button, and `RadioCheck` gets no press handler of its own. The
  // label joins title and answers, so that a screen reader says what can be answered too.
  return (
    <Row
      look={look}
      icon={
        <View style={[styles.tile, { backgroundColor: isChosen ? accent.wash : tile }]}>
          <Icon size={16} strokeWidth={1.7} color={ink} />
        </View>
      }
      title={title}
      detail={answers}
      end={<RadioCheck checked={isChosen} />}
      label={`${title}, ${answers}`}
      accessibilityRole="radio"
      aria-checked={isChosen}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  row: { gap: space.g12, paddingVertical: space.rowPadY, paddingHorizontal: space.rowPadX },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  hairline: { height: 1, marginLeft: space.rowPadX + size.rowIcon + space.g12 }, // from under the words on
});
