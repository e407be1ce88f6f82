/*
 * Draws the buttons under a game: the kind's own foot, the roll, what comes next and ending the
 * game for everyone. Each part has its own condition, so several can stand there together. Actions
 * go through `act` of the `play`, which also supplies `busy` to hold the buttons back while one
 * runs. What comes next waits until the last dice lie, so it doesn't appear while they are still
 * rolling.
 */
import { Suspense } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { space } from '@/design/tokens/sizes';
import { endTableGame } from '@/games/board/party-table/partyTable';
import { PillButton } from '@/games/kit/gold/goldButtons';
import { Button } from '@/ui/classic/Button';
import { rollCircleDice } from '../../data/circleGames';
import { canEndForAll, canRematch, hasRolled, isLive, isSeated, neverBegan } from '../../model/circleGame';
import { TABLE_FEET } from '../kinds';
import type { Play } from '../play';
import { gameRoads } from '../roads';

export function GameFoot({ play }: { play: Play }) {
  const { game, me, busy, act } = play;
  const { width } = useWindowDimensions();
  // Undefined for a kind without a foot of its own, and then nothing is loaded or drawn for it.
  const Foot = TABLE_FEET[game.kind];
  const roll = () => act('roll', () => rollCircleDice(game.id), "The dice didn't roll. Try again.");
  const end = () => act('end', () => endTableGame(game.id), "The game didn't end. Try again.");
  return (
    <>
      {Foot && (
        <Suspense fallback={null}>
          <Foot {...play} width={width - 2 * space.gutter} />
        </Suspense>
      )}
      {canRoll(play) && <PillButton label={busy ? 'Rolling…' : 'Roll the dice'} disabled={busy} onPress={roll} />}
      {isSettled(play) && <WhatNext play={play} />}
      {canEndForAll(game, me) && (
        <Button
          kind="tertiary"
          tone="danger"
          label="End the game for everyone"
          disabled={busy}
          onPress={end}
          style={styles.wide}
        />
      )}
    </>
  );
}

/**
 * Asks for no turn, since dice are rolled in any order. `busy` is left out too, so the pill stays
 * in place and reads "Rolling…".
 */
const canRoll = ({ game, me }: Play): boolean =>
  game.kind === 'dice' && game.status === 'active' && isSeated(game, me) && !hasRolled(game, me);

/** It is over, and the last dice lie. */
const isSettled = ({ game, dice }: Play): boolean => !isLive(game) && !dice.rolling;

/**
 * Repeats the conditions `GameFoot` draws by; a part added there needs its condition here as well.
 */
export const hasFoot = (play: Play): boolean =>
  Boolean(TABLE_FEET[play.game.kind]) || canEndForAll(play.game, play.me) || canRoll(play) || isSettled(play);

/**
 * A following game that was there already takes the place of the rematch, so nobody is offered a
 * second one beside it.
 */
function WhatNext({ play }: { play: Play }) {
  const { game, me, busy, nextId, headToHead } = play;
  const isTrivia = game.kind === 'trivia';
  const again = isTrivia ? 'Rematch' : 'Play again';
  // Only a circle's hub takes settings along; from the couple's room the button leads back to the
  // games.
  const changes = isTrivia && !headToHead;
  // These travel as route parameters, so the clock becomes "1" or "0" and a missing pack an empty
  // string.
  const settings = { start: 'trivia', pack: game.pack ?? '', timed: game.timed ? '1' : '0' };
  return (
    <View style={styles.next}>
      {nextId ? (
        <PillButton label="Go to the new game" onPress={() => play.toGame(nextId)} style={styles.half} />
      ) : (
        canRematch(game, me) &&
        !neverBegan(game) &&
        game.kind !== 'story' && ( // which begins with a line of its own
          <PillButton label={busy ? 'Starting…' : again} disabled={busy} onPress={play.rematch} style={styles.half} />
        )
      )}
      <PillButton
        kind="secondary"
        label={changes ? 'Change settings' : 'Back to games'}
        onPress={changes ? () => gameRoads(headToHead).toHub(game.circleId, settings) : play.toGames}
        style={styles.half}
      />
    </View>
  );
}

/**
 * A basis of 0 with equal growth makes two pills the same width, and lets a single one fill the
 * row.
 */
const styles = StyleSheet.create({
  next: { flexDirection: 'row', gap: 10 },
  wide: { alignSelf: 'stretch', alignItems: 'center' },
  half: { flexGrow: 1, flexBasis: 0, paddingHorizontal: space[6] },
});
