/*
 * Shows the small marks of a conversation on one scrolling page: rings, bars, typing dots, count
 * badges, jump buttons and unread dividers. The values are chosen around the edges, such as a
 * total of 0, percentages below 0 and above 100, and counts on both sides of 99. Colours come from
 * the theme, so the page follows whichever one it is shown in.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { Bar } from './Bar';
import { CountBadge } from './CountBadge';
import { JumpToLatest } from './JumpToLatest';
import { ProgressRing } from '../unused/dev2/ProgressRing';
import { TypingDots } from './TypingDots';
import { UnreadDivider } from './UnreadDivider';

const nothing = () => {};

export function Marks() {
  const { c } = useTheme();
  return (
    <ScrollView style={{ backgroundColor: c['bg.page'] }} contentContainerStyle={{ gap: 24, padding: 22 }}>
      <Row>
        {[0, 1, 3, 5].map((done) => (
          <ProgressRing key={done} done={done} total={5} label="Answered">
            <Text variant="micro" tabular>
              {done}
            </Text>
          </ProgressRing>
        ))}
        <ProgressRing done={2} total={0} size={24} label="Answered" />
      </Row>
      {[-10, 2, 60, 150].map((pct) => (
        <Bar key={pct} pct={pct} />
      ))}
      <Row>
        <TypingDots color={c['text.faint']} size={3} />
        <TypingDots color={c['text.faint']} />
        {[1, 42, 100].map((count) => (
          <CountBadge key={count} count={count} />
        ))}
        {[1, 42, 100].map((count) => (
          <CountBadge key={count} count={count} small />
        ))}
      </Row>
      <Row>
        {[0, 1, 100].map((count) => (
          <JumpToLatest key={count} count={count} onPress={nothing} />
        ))}
      </Row>
      <UnreadDivider count={1} />
      <UnreadDivider count={1_200} />
    </ScrollView>
  );
}

/**
 * Keeps marks of one kind side by side and centred, so that differences in size between them stand
 * out.
 */
const Row = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 16 }}>{children}</View>
);
