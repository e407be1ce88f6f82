/** What somebody feels like doing, in the order it is offered. */
export const MOMENTS = ['talk', 'laugh', 'relax', 'play', 'plan'] as const;
type Mood = (typeof MOMENTS)[number];

export const MOMENT_LABEL: Readonly<Record<Mood, string>> = {
  talk: 'Talk',
  laugh: 'Laugh',
  relax: 'Relax',
  play: 'Play',
  plan: 'Plan',
};

/** What the two could do when both feel like the same. */
export const MOMENT_MATCH: Readonly<Record<Mood, string>> = {
  talk: "Call each other and answer today's question out loud.",
  laugh: 'Swap the funniest video you have saved this month.',
  relax: 'Put on one album you both like and do nothing else.',
  play: 'A round of Connect four. Best of three.',
  plan: 'Add one thing each to your plans, then pick a date for one of them.',
};

/** The same for two different moods, in alphabetical order. */
const MOMENT_PAIRS: Readonly<Record<string, string>> = {
  'laugh+talk': 'Tell each other the most ridiculous thing that happened this week.',
  'relax+talk': 'Lie down, lights low, and talk about nothing in particular.',
  'play+talk': 'Play Would you rather, and explain every answer.',
  'plan+talk': 'Talk through one thing you would like to do before the year ends.',
  'laugh+relax': 'Watch something silly with the sound low.',
  'laugh+play': 'Draw each other badly, then guess what it is.',
  'laugh+plan': 'Plan the worst possible date, then the best one.',
  'play+relax': 'One slow game of Tic-tac-toe, no hurry.',
  'plan+relax': 'Pick a film for the weekend, and nothing else.',
  'plan+play': 'Roll the date dice and actually book it.',
};

/** What the two could do, given what each feels like. Null for moods that there aren't. */
export function momentBlend(a: string, b: string): string | null {
  const known = MOMENTS.find((mood) => mood === a);
  const mixed = MOMENT_PAIRS[[a, b].sort().join('+')];
  return mixed ?? (known ? MOMENT_MATCH[known] : null);
}
