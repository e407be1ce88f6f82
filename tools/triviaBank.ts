import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

// Writes the question bank's migration from tools/trivia. Run it by hand after a change: npx tsx tools/triviaBank.ts
// A line is: category, continent, era, difficulty, for sport also topic and competitions, the question, and behind it
// four options with the right one first. A dash is none.

const SOURCES = join(__dirname, 'trivia');
const TARGET = join(__dirname, '../supabase/migrations/20260101002190_questions.sql');
/** Lower numbers belong to the packs that phones carry. */
const FIRST = 1001;

const continents: Record<string, string> = {
  af: 'africa',
  as: 'asia',
  eu: 'europe',
  na: 'north-america',
  sa: 'south-america',
  oc: 'oceania',
  an: 'antarctica',
  w: 'world',
};
const eras: Record<string, string | undefined> = {
  a: 'ancient',
  m: 'medieval',
  e: 'early-modern',
  19: 'c19',
  20: 'c20',
  21: 'c21',
};

const quoted = (text: string | undefined) => (text ? `'${text.replaceAll("'", "''")}'` : 'null');
const list = (texts: readonly string[]) => `array[${texts.map(quoted).join(', ')}]`;

function row(line: string, index: number): string {
  const isSport = line.startsWith('sport ');
  const [, head = '', text = ''] = line.match(isSport ? /^((?:\S+ ){6})(.+)$/ : /^((?:\S+ ){4})(?:- - )?(.+)$/) ?? [];
  const [category, continent = '', era = '', difficulty, topic, tags = '-'] = head.trim().split(' ');
  const [question, right = '', ...others] = text.split('|');
  if (others.length !== 3 || !continents[continent]) throw new Error(`This line can't be read: ${line}`);
  const answer = (index * 7 + Math.floor(index / 4)) % 4; // each place as often as the others
  const options = others.toSpliced(answer, 0, right);
  const facts = [category, continents[continent], eras[era]].map(quoted).join(', ');
  const found = tags === '-' ? `'{}'` : list(tags.split(','));
  return `  (${FIRST + index}, ${facts}, ${difficulty}, ${quoted(topic)}, ${found},
    ${quoted(question)},
    ${list(options)}, ${answer})`;
}

const lines = readdirSync(SOURCES)
  .sort()
  .flatMap((file) => readFileSync(join(SOURCES, file), 'utf8').split('\n'))
  .filter((line) => line && !line.startsWith('#'));
writeFileSync(
  TARGET,
  `-- What trivia asks beside the packs that phones carry. Written by tools/triviaBank.ts; change tools/trivia in its place.
insert into private.trivia_questions (
  id, category, continent, era, difficulty, topic, tags, question, options, answer
) values
${lines.map(row).join(',\n')};
`,
);
console.log(`${lines.length} questions`);
