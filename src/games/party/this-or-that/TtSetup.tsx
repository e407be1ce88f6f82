/*
 * Lays out the page before a game: who plays, which topic, and the start button. The topic lives
 * with the caller, which gets a new choice through onTopic and hands it back as a prop. A couple
 * gets two large hexagons joined by an ampersand, a group smaller ones that wrap over rows.
 */
import { StyleSheet, View } from 'react-native';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { SectionLabel } from '@/games/kit/trivia/setupHeads';
import { StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { ChipRow } from '@/games/party/page/ChipRow';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { TT_ROUNDS, TT_TOPICS } from './ttRules';

type Props = SetupProps & {
  people: readonly GamePerson[];
  me: string | null;
  couple: boolean;
  topic: string;
  onTopic: (topic: string) => void;
  /** Absent while nobody is there to play with. */
  onStart?: () => void;
};

/**
 * Keep this in step with the "Two to eight play" line below; a couple is cut to two instead.
 */
const FACES = 8;

export function TtSetup({ people, me, couple, topic, onTopic, onBack, onStart, busy, error }: Props) {
  const { w } = useTrivia();
  // Names sit in cells of a fixed width, so this limit decides how far a long one may wrap.
  const lines = useRoomyLine();
  // The cell is wider than its hexagon to leave room for the name: 72 + 40 = 112 for a couple, 48
  // + 18 = 66 in a group.
  const hex = couple ? { w: 72, h: 81, size: 26 } : { w: 48, h: 54, size: 18 };
  // The button is disabled both while a start is under way and when onStart is absent, so the page
  // can be shown before anybody can play.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      <StartPill
        label={busy ? 'Starting…' : `Start · ${TT_ROUNDS} picks`}
        onPress={onStart}
        disabled={busy || !onStart}
      />
    </>
  );
  // While busy the chips get no handler, so the topic can't change under a start that has already
  // been sent.
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" />} foot={foot}>
      <GText size={34} lh={40} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
        This or That
      </GText>
      <View style={styles.people}>
        {people.slice(0, couple ? 2 : FACES).map((person, index) => (
          <View key={person.userId} style={styles.pair}>
            {couple && index > 0 && (
              <GText size={18} color={w(0.6)} style={styles.and}>
                &
              </GText>
            )}
            <View style={[styles.person, { width: hex.w + (couple ? 40 : 18) }]}>
              <PlayerHex {...person} me={me} {...hex} />
              <GText size={12.5} center color={w(0.8)} numberOfLines={lines} style={styles.name}>
                {person.userId === me ? 'You' : person.name}
              </GText>
            </View>
          </View>
        ))}
      </View>
      {!couple && (
        <GText size={13} center color={w(0.65)}>
          Two to eight play
        </GText>
      )}
      <SectionLabel label="Topic" />
      <ChipRow
        label="Topic"
        choices={TT_TOPICS.map(({ id, title }) => ({ key: id, title }))}
        value={topic}
        onChange={busy ? undefined : onTopic}
      />
    </PartyPage>
  );
}

/**
 * The bottom margin on the ampersand lifts it towards the middle of the hexagons, as the names
 * below them make the cells taller.
 */
const styles = StyleSheet.create({
  people: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    justifyContent: 'center',
    rowGap: 12,
    marginVertical: 18,
  },
  pair: { flexDirection: 'row', alignItems: 'center' },
  and: { marginBottom: 22 },
  person: { alignItems: 'center', gap: 6, paddingHorizontal: 2 },
  name: { maxWidth: '100%' },
});
