import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { freshDatabase } from '../local/database/fresh';

// Writes what tools/trivia has and the migrations don't, for a new one. Run it by hand after a change:
//   npx tsx tools/triviaBank.ts >> supabase/migrations/NEW.sql
// A line is: category, continent, era, difficulty, for sport also topic and competitions, the question, and behind it
// four options with the right one first. A dash is none.
// Its number gives a question its id and the right option its place, and games keep ids. So lines stay where they are, and
// new ones go to the end of the last file.

const SOURCES = join(__dirname, 'trivia');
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

type Question = { id: number; question: string; sql: string };

function questionOf(line: string, index: number): Question {
  const isSport = line.startsWith('sport ');
  const [, head = '', text = ''] = line.match(isSport ? /^((?:\S+ ){6})(.+)$/ : /^((?:\S+ ){4})(?:- - )?(.+)$/) ?? [];
  const [category, continent = '', era = '', difficulty, topic, tags = '-'] = head.trim().split(' ');
  const [question = '', right = '', ...others] = text.split('|');
  if (others.length !== 3 || !continents[continent]) throw new Error(`This line can't be read: ${line}`);
  const answer = (index * 7 + Math.floor(index / 4)) % 4; // each place as often as the others
  const options = others.toSpliced(answer, 0, right);
  const facts = [category, continents[continent], eras[era]].map(quoted).join(', ');
  const found = tags === '-' ? `'{}'` : list(tags.split(','));
  const id = FIRST + index;
  return {
    id,
    question,
    sql: `(${id}, ${facts}, ${difficulty}, ${quoted(topic)}, ${found},
    ${quoted(question)},
    ${list(options)}, ${answer})`,
  };
}

const COLUMNS = 'id, category, continent, era, difficulty, topic, tags, question, options, answer';

async function main() {
  const questions = readdirSync(SOURCES)
    .sort()
    .flatMap((file) => readFileSync(join(SOURCES, file), 'utf8').split('\n'))
    .filter((line) => line && !line.startsWith('#'))
    .map(questionOf);
  const db = await freshDatabase();
  const stored = await db.query<{ id: number; question: string }>('select id, question from private.trivia_questions');
  const idOf = new Map(stored.rows.map(({ id, question }) => [question, id]));
  const moved = questions.find(({ id, question }) => (idOf.get(question) ?? id) !== id);
  if (moved)
    throw new Error(`This question was ${idOf.get(moved.question)} and would be ${moved.id}: ${moved.question}`);

  const all = questions.map(({ sql }) => sql).join(',\n');
  const rows = await db.batch<{ id: number }>(`
    create temp table bank (like private.trivia_questions including defaults);
    insert into bank (${COLUMNS}) values ${all};
    select id from (select ${COLUMNS} from bank except select ${COLUMNS} from private.trivia_questions) x`);
  await db.close();
  const changed = new Set(rows.map(({ id }) => id));
  if (changed.size === 0) return;
  const set = COLUMNS.split(', ').slice(1);
  console.log(`
-- Written by tools/triviaBank.ts; change tools/trivia in its place.
insert into private.trivia_questions (
  ${COLUMNS}
) values
${questions.flatMap(({ id, sql }) => (changed.has(id) ? [`  ${sql}`] : [])).join(',\n')}
on conflict (id) do update set
${set.map((column) => `  ${column} = excluded.${column}`).join(',\n')};`);
}

void main();
