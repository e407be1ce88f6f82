/*
 * Sets the classic cards out in one scrolling column with fixed data, so that their looks can be
 * compared. The samples include edge cases: a very long name, a check-in without tone or time, an
 * empty list of readers, and hexagons of three sizes with and without a dot. The page holds no
 * state, yet each check-in can be answered, because the card keeps its own pick.
 */
import { ScrollView, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import type { RowReader } from '../../thread/messages/rowPeople';
import type { Tick } from '../../thread/ticks';
import { CheckInCard } from './CheckInCard';
import { DayPill } from './DayPill';
import { QuickReplies } from './QuickReplies';
import { ReadBy } from '../../thread/messages/ReadBy';
import { SystemLine } from './SystemLine';
import { Ticks } from '../../thread/messages/Ticks';
import { ToneHex } from './ToneHex';

/**
 * QuickReplies requires a callback, so the chips get one that does nothing.
 */
const none = () => {};
/**
 * The type does not demand a full list, so a new kind of tick has to be added here to be shown.
 */
const ticks: Tick[] = ['sent', 'delivered', 'read'];
/**
 * Tones alternate by index: Ada at 0 is sage, ben at 1 is rose. The names double as keys and must
 * differ.
 */
const readers = ['Ada', 'ben', 'Cleo', 'Dan', 'Eve', 'Finn'].map((letter, index): RowReader => {
  return { key: letter, letter, tone: index % 2 ? 'rose' : 'sage', userId: null };
});

export function Cards() {
  const { c } = useTheme();
  return (
    <ScrollView contentContainerStyle={{ padding: 22, gap: 14 }}>
      <DayPill label="Yesterday" />
      <SystemLine letter="Ada" body="Ada joined" photoUri={null} />
      <SystemLine letter="Ben" body={'Benedikt Alexander von und zu Hohenstein joined with a code'} photoUri={null} />
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 14 }}>
        {ticks.map((tick) => (
          <Ticks key={tick} tick={tick} color={c['text.muted']} readColor={c['tick.read']} />
        ))}
        <ToneHex userId={null} letter="Ada" tone="sage" size={30} />
        <ToneHex userId={null} letter="Ben" tone="rose" size={20} dot />
        <ToneHex userId={null} letter="Cleo" tone="gold" size={64} dot ringWidth={4} />
      </View>
      <ReadBy line="Read by everyone" readers={readers} />
      <ReadBy line="Read by Ada" readers={[]} />
      <CheckInCard
        from="Ada"
        fromUserId={null}
        tone="sage"
        time="10:02"
        title="Home safe?"
        answers={['Home now', 'On my way', 'Later']}
      />
      <CheckInCard
        from="Benedikt Alexander von und zu Hohenstein"
        fromUserId={null}
        title="Free to talk?"
        answers={['Calling now', 'In ten', 'Not today']}
      />
      <QuickReplies onSend={none} />
    </ScrollView>
  );
}
// Anchored at the start only, so it matches this ink on whatever ground follows.
Cards.closeInks = /^#8d8a95 on /; // the weakest ink, for who has read a message
