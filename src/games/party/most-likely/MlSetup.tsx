/*
 * Lets the user pick a deck and start the game, with the circle's people shown above the choice.
 * The page holds no choice of its own: deck and yeses come in as props, and presses go out through
 * `onDeck`, `onSpicy` and `onStart`. The spicy deck brings up a further block where the user gives
 * or takes back their yes, and the start button waits for that yes.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PlayerHex } from '@/games/kit/trivia/PlayerHex';
import { SectionLabel } from '@/games/kit/trivia/setupHeads';
import { SecondaryPill, StartPill, TopRow } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { cardLook } from '@/games/party/page/cards';
import { EndHead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { ML_DECKS, ML_ROUNDS } from './mlRules';

type Props = SetupProps & {
  /** The circle's name. */
  where: string;
  people: readonly GamePerson[];
  me: string | null;
  deck: string;
  onDeck: (deck: string) => void;
  /** Who has said yes to the spicy deck. */
  spicyYes: readonly string[];
  /**
   * Gets the state that is wanted, not a toggle: true for a yes, false to take it back.
   */
  onSpicy: (on: boolean) => void;
  onStart: () => void;
};

/**
 * At most this many faces are drawn. The heading still counts everybody, so 14 people give "14"
 * over ten faces.
 */
const FACES = 10;

export function MlSetup({ where, people, me, deck, onDeck, spicyYes, onSpicy, onBack, onStart, busy, error }: Props) {
  const t = useTrivia();
  // Somebody without an id has never said yes, so the spicy deck can't be started from their page.
  const isMine = me !== null && spicyYes.includes(me);
  // Counted over `people` and not as the length of `spicyYes`, so a yes from somebody who isn't in
  // the list adds nothing, and "2 of 5" can't grow past the number of people.
  const yes = people.filter(({ userId }) => spicyYes.includes(userId)).length;
  // While `busy`, the start button is disabled and says so, which keeps a second press from
  // starting again. For the spicy deck it also needs the user's own yes; the other decks need
  // none.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      <StartPill
        label={busy ? 'Starting…' : `Start now · ${ML_ROUNDS} prompts`}
        onPress={onStart}
        disabled={busy || (deck === 'spicy' && !isMine)}
      />
    </>
  );
  // The spicy card shows its sample until the first yes, then the count, as in "2 of 5 said yes".
  // While `busy`, the cards and the yes button get no handler, so the deck and the yes can't
  // change under a start that is on its way.
  return (
    <PartyPage top={<TopRow onBack={onBack} where="" />} foot={foot}>
      <EndHead kicker={where} title="Most Likely To" />
      <View style={[styles.people, cardLook(t)]}>
        <View style={styles.peopleHead}>
          <GText size={13} weight="600">
            In this circle · {people.length}
          </GText>
          <GText size={13} color={t.w(0.6)}>
            3 to 8 play
          </GText>
        </View>
        <View style={styles.hexes}>
          {people.slice(0, FACES).map((person) => (
            <PlayerHex key={person.userId} {...person} me={me} w={40} h={45} size={15} />
          ))}
        </View>
      </View>
      <SectionLabel label="Deck" />
      <View accessibilityRole="radiogroup" accessibilityLabel="Deck" style={styles.decks}>
        {ML_DECKS.map(({ id, title, sample }) => (
          <DeckCard
            key={id}
            title={title}
            line={id === 'spicy' && yes > 0 ? `${yes} of ${people.length} said yes` : sample}
            picked={deck === id}
            onPress={busy ? undefined : () => onDeck(id)}
          />
        ))}
      </View>
      {deck === 'spicy' && (
        <View style={styles.spicy}>
          <GText size={13} lh={19} color={t.w(0.7)}>
            Cheeky, never explicit. It only starts when everyone playing has said yes.
          </GText>
          <SecondaryPill
            label={isMine ? 'Take my yes back' : 'Count me in'}
            accessibilityLabel={isMine ? undefined : 'Count me in for Spicy'}
            onPress={busy ? undefined : () => onSpicy(!isMine)}
            style={styles.yes}
          />
        </View>
      )}
    </PartyPage>
  );
}

/**
 * Without `onPress` the card is disabled, for touch and for screen readers alike.
 */
type DeckProps = { title: string; line: string; picked: boolean; onPress?: () => void };

/**
 * One radio button of the deck group. Its label joins title and line, so the count of yeses is
 * read out too. The check mark is hidden from screen readers, because the selected state already
 * tells them.
 */
function DeckCard({ title, line, picked, onPress }: DeckProps) {
  const t = useTrivia();
  const lines = useRoomyLine();
  return (
    <Press
      onPress={onPress}
      disabled={!onPress}
      popOn={picked}
      accessibilityRole="radio"
      accessibilityLabel={`${title}. ${line}`}
      accessibilityState={{ selected: picked, disabled: !onPress }}
      aria-checked={picked}
      style={[styles.deck, cardLook(t, picked)]}
    >
      <View style={styles.words}>
        <GText size={16} weight="600">
          {title}
        </GText>
        <GText size={13} lh={18} color={t.w(0.65)} numberOfLines={lines}>
          {line}
        </GText>
      </View>
      {picked && (
        <GText size={16} weight="700" color={t.accT} aria-hidden>
          ✓
        </GText>
      )}
    </Press>
  );
}

/**
 * `words` takes the room that the check mark leaves and may shrink below its text's width, so a
 * long line doesn't push the mark out of the card.
 */
const styles = StyleSheet.create({
  people: { gap: 12, padding: 16, borderRadius: 22 },
  peopleHead: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 8 },
  hexes: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  decks: { gap: 10 },
  deck: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 66,
    paddingVertical: 12,
    paddingHorizontal: 16,
    borderRadius: 20,
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  spicy: { gap: 12, marginTop: 14 },
  yes: { alignSelf: 'flex-start', minHeight: 44 },
});
