/** The faces of a couple's dice, from one pip on. First what to do on a date. */
export const DATE_WHAT = [
  'Cook something new',
  'Take a slow walk',
  'Watch a film',
  'Play a game',
  'Dance to one album',
  'Write each other a note',
] as const;

export const DATE_WHERE = [
  'At home',
  'Outside',
  'Somewhere new',
  'On a call',
  'In the kitchen',
  'Somewhere from your first year',
] as const;

export const TALK_TOPICS = ['Childhood', 'Dreams', 'This week', 'Food', 'Travel', 'Firsts'] as const;
