/*
 * A sheet that shows the gold parts together on one scrolling page, in the colours of the current
 * theme. It runs on fixed sample people and handlers that do nothing, so it needs no game or
 * session. The variants stand side by side: lit and plain cards, filled and disabled buttons, a
 * chip on and off, a taken and a free seat.
 */
import { ScrollView, View } from 'react-native';
import type { GameKind } from '@/backend/models/game';
import { GAME_CARD_NAME } from '@/backend/models/game';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { ArrowRight, Question } from '../glyphs/icons';
import { GameGlow } from '../unused/GameGlow';
import { GlassCard } from './GlassCard';
import { IconTile } from '../unused/IconTile';
import { ListRow } from './ListRow';
import { SeatHex, SeatHexes } from './SeatHex';
import { CircleButton, PillButton } from './goldButtons';
import { Chip, Eyebrow, SectionTitle } from './goldTexts';

/**
 * Gives the buttons and the free seat a press handler without any effect.
 */
const nothing = () => {};
/**
 * Seven people are more than the five `SeatHexes` shows by default, so its cut can be seen. The
 * index completes each id, from 00000000 to 00000006, which keeps the ids distinct for use as
 * keys.
 */
const people = ['Noor', 'Ada', 'Sam', 'Annabel-Charlotte', 'Bo', 'Chidi', 'Émile'].map((name, i) => ({
  userId: `0000000${i}`,
  name,
}));
/**
 * Equals the id of the first person, whose hexagon therefore gets the ring.
 */
const me = '00000000';
/**
 * `as const` keeps values such as 'row' as literal types; widened to `string` they would not fit a
 * view's style.
 */
const row = { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 } as const;

/**
 * The scoreboard takes the first four people and scores them `8 - at`, so 8 down to 5. Index 3 is
 * the last row and drops its line; that check has to follow the slice if its length changes.
 */
export function Everything() {
  const { c } = useTheme();
  return (
    <View style={{ flex: 1, backgroundColor: c['bg.page'] }}>
      <GameGlow />
      <ScrollView contentContainerStyle={{ gap: 16, padding: 22 }}>
        <SectionTitle label="Scoreboard" right={<SeatHexes people={people} me={me} />} />
        <Eyebrow label="This month" rule />
        <Eyebrow label="All time" />
        <GlassCard big style={{ overflow: 'hidden' }}>
          {people.slice(0, 4).map((person, at) => (
            <ListRow
              key={person.userId}
              icon={<SeatHex {...person} me={me} />}
              title={person.name}
              detail={at === 1 ? 'Rolled 5 and 3' : undefined}
              right={<Text variant="meta">{8 - at}</Text>}
              last={at === 3}
            />
          ))}
        </GlassCard>
        <GlassCard lit big>
          <ListRow
            icon={<SeatHex userId={null} name="" me={null} />}
            title="A free seat"
            detail="Anyone here can take it."
            onPress={nothing}
            last
          />
        </GlassCard>
        <View style={row}>
          <Chip label="Question 4 of 10" on />
          <Chip label="Untimed" />
        </View>
        <View style={row}>
          {(Object.keys(GAME_CARD_NAME) as GameKind[]).map((kind, at) => (
            <IconTile key={kind} kind={kind} on={at === 2} />
          ))}
        </View>
        <View style={row}>
          <CircleButton label="Help" onPress={nothing}>
            <Question color={c['text.primary']} />
          </CircleButton>
          <CircleButton label="Go on" filled onPress={nothing}>
            <ArrowRight color={c['bg.page']} />
          </CircleButton>
          <CircleButton label="Not now" disabled onPress={nothing}>
            <Question color={c['text.primary']} />
          </CircleButton>
        </View>
        <PillButton label="Roll" onPress={nothing} />
        <PillButton label="Join" kind="secondary" onPress={nothing} />
        <PillButton label="Start the game" trailing={<ArrowRight color={c['bg.page']} />} onPress={nothing} />
        <PillButton label="End the game" kind="danger" disabled onPress={nothing} />
      </ScrollView>
    </View>
  );
}
