/*
 * Shows the choices before a game starts: how many play, walls each and the pace. The values live
 * with the owner: a press goes out through onFour, onWalls or onTimed, and the new choice is seen
 * once it comes back as a prop. Player draws who takes part, and Choice draws a labelled row of
 * options for both walls and pace. Starting is possible when onStart is given and nothing is under
 * way.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { GameHex } from '@/games/kit/look/GameHex';
import { GStack } from '@/games/kit/look/GStack';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { pillText } from '@/games/kit/look/pillText';
import { hexOf, initialOf } from '@/games/kit/look/players';
import { Glass } from '@/games/kit/trivia/Glass';
import { RoundButton, StartPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { TriviaPage } from '@/games/kit/trivia/TriviaFrame';
import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { edged } from '@/ui/dev2/buttonLook';
import { radioState } from '@/ui/dev2/settings/radioState';
import { PillButton } from '@/ui/parts/PillButton';
import { BK_WALLS } from './blockadeRules';
import { BkSwitch } from './bkSwitch';

/**
 * `busy`, `error` and onBack are used here too and come from SetupProps.
 */
type Props = SetupProps & {
  /**
   * Drawn first, with a line saying that this person has the first move.
   */
  me: GamePerson;
  /** Without one, whoever joins. */
  other?: GamePerson;
  /**
   * While true, `other` isn't shown; a note about who may join takes its place.
   */
  four: boolean;
  /** Absent where only two can play. */
  onFour?: (four: boolean) => void;
  /** Walls each: 6 or 10. */
  walls: number;
  /**
   * Gets one of the values of BK_WALLS.
   */
  onWalls: (walls: number) => void;
  /**
   * True for turns of 30 seconds, false for a game played at any time.
   */
  timed: boolean;
  onTimed: (timed: boolean) => void;
  /**
   * The text of the start button, which the owner chooses.
   */
  label: string;
  /**
   * Without it the start button is still there, but disabled.
   */
  onStart?: () => void;
};

/**
 * The switch works with string keys while the owner keeps a boolean, so BkSetup translates both
 * ways. The list stands outside the component and is the same object in each render.
 */
const PLAYERS = [
  { key: 'two', label: '1 v 1' },
  { key: 'four', label: '4 players' },
] as const;

export function BkSetup(props: Props) {
  // Where onFour is absent, the switch gets no handler at all instead of one that does nothing, so
  // it can tell that the choice is fixed.
  const { me, other, four, onFour, walls, onWalls, timed, onTimed, label, onStart, onBack, busy, error } = props;
  const t = useTrivia();
  // The option for walls is marked by asking whether both numbers are 6 or both are not. With
  // `walls` at 10, the option 6 gives false === true and stays off, while 10 gives false === false
  // and is on. A number that isn't among the options would thus mark 10 and not leave the row
  // without a choice.
  return (
    <TriviaPage scroll>
      <RoundButton glyph="‹" label="Back" onPress={onBack} />
      <GStack gap={10} top={18}>
        <GText size={11} ls={2.4} upper color={t.accT}>
          Strategy · 10–20 min
        </GText>
        <GText size={34} lh={40} weight="700" accessibilityRole="header" maxFontSizeMultiplier={1.25}>
          Blockade
        </GText>
        <GText size={14} lh={20} color={t.w(0.7)}>
          Reach the far side first. Walls slow people down, but there’s always a way through.
        </GText>
      </GStack>
      <GStack gap={18} top={22} bottom={18}>
        <BkSwitch
          items={PLAYERS}
          value={four ? 'four' : 'two'}
          onChange={onFour && ((players) => onFour(players === 'four'))}
        />
        <View style={styles.players}>
          <Player person={me} me={me.userId} line="You · go first" />
          {four ? (
            <GText size={13} lh={19} color={t.w(0.65)} style={styles.note}>
              Up to three more join from the circle, one on each side.
            </GText>
          ) : (
            <>
              <GText size={13} color={t.w(0.55)}>
                vs
              </GText>
              <Player person={other} me={me.userId} line={other?.name ?? 'Whoever joins'} />
            </>
          )}
        </View>
        <Glass style={styles.card}>
          <Choice
            label="Walls each"
            options={BK_WALLS.map((each) => ({ label: String(each), on: (walls === 6) === (each === 6), value: each }))}
            onPick={onWalls}
          />
          <View style={[styles.rule, { backgroundColor: t.w(0.12) }]} />
          <Choice
            label="Pace"
            options={[
              { label: '30 s turns', on: timed, value: true },
              { label: 'Async', on: !timed, value: false },
            ]}
            onPick={onTimed}
          />
        </Glass>
      </GStack>
      <GStack gap={12} foot>
        {error && <TriviaLine tone="error">{error}</TriviaLine>}
        <StartPill label={label} disabled={busy || !onStart} onPress={onStart} />
      </GStack>
    </TriviaPage>
  );
}

/**
 * Without a person it draws a pale hexagon with a question mark, which stands for a seat that is
 * still open. `me` is needed for the colour, as hexOf takes both the person and the viewer.
 */
function Player({ person, me, line }: { person?: GamePerson; me: string; line: string }) {
  const t = useTrivia();
  // How many lines the name may take comes from the hook, not from a fixed number.
  const lines = useRoomyLine();
  // Spread into GameHex, so both branches have to yield the names `bg` and `fg`.
  const colours = person ? hexOf(t, person.userId, me) : { bg: t.w(0.1), fg: t.w(0.7) };
  return (
    <View style={styles.player}>
      <GameHex w={64} h={72} {...colours} letter={person ? initialOf(person.name) : '?'} size={24} weight="600" />
      <GText size={13} weight="600" center numberOfLines={lines}>
        {line}
      </GText>
    </View>
  );
}

/**
 * One type for the values of a row, so that onPick gets a number for walls and a boolean for the
 * pace without a cast.
 */
type ChoiceProps<Value> = {
  label: string;
  /**
   * The caller says which one is on; Choice doesn't check that it is exactly one. Labels are used
   * as keys and have to differ within a row.
   */
  options: readonly { label: string; on: boolean; value: Value }[];
  onPick: (value: Value) => void;
};

/**
 * Each button is read out with the row's label before its own, as in "Walls each: 6", because "6"
 * alone would say little. The option's own value is handed back, not its label or index, and a
 * press on the option that is already on calls onPick as well.
 */
function Choice<Value>({ label, options, onPick }: ChoiceProps<Value>): ReactNode {
  const t = useTrivia();
  return (
    <View style={styles.choice}>
      <GText size={15} weight="600" style={styles.choiceLabel}>
        {label}
      </GText>
      <View role="radiogroup" accessibilityLabel={label} style={styles.chips}>
        {options.map((option) => (
          <PillButton
            key={option.label}
            {...radioState(option.on)}
            look={{
              box: [styles.chip, option.on ? edged(t.soft, t.acc) : edged(t.w(0.06), t.w(0.12))],
              text: pillText(13, option.on ? '700' : '400'),
              ink: option.on ? t.ink : t.w(0.75),
              reach: 48,
            }}
            label={option.label}
            accessibilityLabel={`${label}: ${option.label}`}
            onPress={() => onPick(option.value)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The row of players has a minimum height, so the card below hardly moves when the note for four
 * replaces the second player. The note grows from a basis of 0 and so wraps beside the first
 * player instead of pushing it aside.
 */
const styles = StyleSheet.create({
  players: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 20, minHeight: 98 },
  player: { alignItems: 'center', gap: 6, flexShrink: 1, maxWidth: 130 },
  note: { flexGrow: 1, flexBasis: 0 },
  card: { paddingHorizontal: 16, paddingVertical: 4 },
  rule: { height: 1 },
  choice: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10, paddingVertical: 12 },
  choiceLabel: { flexGrow: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: { minHeight: 36, paddingHorizontal: 14 },
});
