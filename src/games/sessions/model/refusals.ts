/*
 * Turns a declined game request into a sentence for the player. The code is read out of the error
 * first and then looked up in a fixed table, so an error without a code and a code without a
 * sentence both end in null, and the caller needs words of its own for them. The type of known
 * codes is derived from the table's keys, so a new entry extends both at once.
 */
import { refusal } from '@/couples/data/refusal';

export { refusal as refusalOf };

/** What the backend says when it declines something about a game. */
const SENTENCES = {
  full: 'This game is full.',
  not_open: 'This game has already started.',
  no_such_game: "This game isn't here any more.",
  not_a_member: "You're not in this group any more.",
  too_many_open: 'You have two games waiting to start already.',
  too_many_games: 'There are lots of games on here. Try again when one ends.',
  not_your_turn: "It's not your turn.",
  game_over: 'This game has ended.',
  already_answered: "You've answered this one.",
  not_this_question: 'That question has passed.',
  need_two: 'You need at least two players.',
  not_over: 'This game is still going.',
  not_seated: 'Only the players can start the next game.',
  already_rolled: "You've rolled.",
  column_full: 'That column is full.',
  illegal_move: "That move didn't count.",
  sealed_in: "That wall would shut someone in. There's always a way through.",
  no_walls_left: 'You have no walls left.',
  need_three: 'You need at least three players.',
  not_now: 'That has already been done this turn.',
  no_such_tier: "That pack isn't here.",
  not_in_this_couple: "You're not in this room any more.",
  blocked: 'Games are not open between the two of you just now.',
  no_partner_yet: 'Your partner needs to join first.',
  no_such_deck: "That deck isn't here.",
  no_such_topic: "That topic isn't here.",
  too_far: "You're not close enough yet.",
  no_pings_left: 'No pings left.',
  not_seeking: "You're not seeking in this game.",
  not_the_hider: 'Only the person hiding can say yes.',
  dark_writes_nothing: 'Your sharing is paused. Turn it back on to play.',
  spicy_needs_everyone: 'Spicy starts when everyone playing has said yes to it.',
} as const;

/** A code that has a sentence; backends may send others. */
export type GameRefusalCode = keyof typeof SENTENCES;

/** The sentence for a refusal; null for any other failure, and for a word that has none. */
export function refusalLine(error: unknown): string | null {
  // Null when the error carries no code, which has to be ruled out before the lookup.
  const code = refusal(error);
  // Looks at the table's own keys only: a code such as "constructor" would otherwise find what
  // every object inherits. The check doesn't narrow the type, hence the cast.
  return code !== null && Object.hasOwn(SENTENCES, code) ? SENTENCES[code as GameRefusalCode] : null;
}
