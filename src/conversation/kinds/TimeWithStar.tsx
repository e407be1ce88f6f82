import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { IconStar } from '@/ui/dev2/icons';
import { Ticks } from '../thread/messages/Ticks';
import { type Tick, TICK_LABEL } from '../thread/ticks';

type Props = {
  time: string;
  starred: boolean;
  color: string;
  tick?: Tick;
  /** Of the ticks once everybody has read it. */
  readColor?: string;
};

/** When a line was sent, with its marks. The line itself tells screen readers. */
export function TimeWithStar({ time, starred, color, tick, readColor = color }: Props) {
  return (
    <View aria-hidden style={styles.row}>
      {starred && <IconStar size={11} color={color} fill={color} />}
      <Text variant="micro" tabular color={color}>
        {time}
      </Text>
      {tick && <Ticks tick={tick} color={color} readColor={readColor} />}
    </View>
  );
}

/** The time and its marks for screen readers: "14:30, starred, read". */
export const spokenTime = (time: string, starred: boolean, tick?: Tick): string =>
  `${time}${starred ? ', starred' : ''}${tick ? `, ${TICK_LABEL[tick].toLowerCase()}` : ''}`;

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: space[2] } });
