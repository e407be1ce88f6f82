/*
 * Offers the buttons for the current step of a turn: truth or dare first, then skip, finish or
 * swap. Someone who can neither choose nor answer gets nothing. Each press goes through act with a
 * name, a server call and a sentence for failure.
 */
import { StyleSheet, View } from 'react-native';
import { PillButton } from '@/games/kit/gold/goldButtons';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';
import { canAnswer, canChoose, partyBoard } from './partyMaths';
import { partyChoose, partyDone, partySwap } from './partyTable';

const AGAIN = "That didn't go through. Try again.";

/** What the one in turn can do. */
export function TruthOrDareActions({ game, me, busy, act }: Pick<TablePanelProps, 'game' | 'me' | 'busy' | 'act'>) {
  const { id } = game;
  const button = { disabled: busy, style: styles.half };
  if (canChoose(game, me)) {
    // Takes the choice and returns the press handler, so choose('dare') in the markup sends
    // nothing yet.
    const choose = (choice: 'truth' | 'dare') => () => act('choose', () => partyChoose(id, choice), AGAIN);
    return (
      <View style={styles.row}>
        <PillButton kind="secondary" label="Truth" onPress={choose('truth')} {...button} />
        <PillButton label="Dare" onPress={choose('dare')} {...button} />
      </View>
    );
  }
  if (!canAnswer(game, me)) return null;
  // Changes the wording alone: both labels send partyDone with true, while Skip sends false.
  const done = partyBoard(game.board).choice === 'dare' ? 'Done' : 'Answered';
  return (
    <>
      <View style={styles.row}>
        <PillButton
          kind="secondary"
          label="Skip"
          onPress={() => act('pass', () => partyDone(id, false), AGAIN)}
          {...button}
        />
        <PillButton label={done} onPress={() => act('done', () => partyDone(id, true), AGAIN)} {...button} />
      </View>
      <PillButton
        kind="secondary"
        label="Another one"
        disabled={busy}
        onPress={() => act('swap', () => partySwap(id), 'No new prompt came. Try again.')}
      />
    </>
  );
}

/**
 * Gives both buttons in a row the same width, whatever their labels.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 10 },
  half: { flexGrow: 1, flexBasis: 0 },
});
