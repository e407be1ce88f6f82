import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** What takes longest, first. Begun last, it would run on alone while all other cores have nothing left to do. */
const LONG = [
  'e2e/partyPicks',
  'e2e/everyScreen',
  'e2e/familyCalls',
  'e2e/partyWords',
  'e2e/allAtOnce',
  'e2e/boardGames',
  'e2e/players',
  'e2e/evening',
  'e2e/tableGames',
  'e2e/sentFilms',
  'e2e/byKeys',
  'e2e/familyWeek',
  'e2e/callHistory',
  'e2e/couples',
  'local/main',
  'local/functions/functions',
  'src/watch/room/evenings',
  'src/details/export/exportChat.fresh',
  'tools/phone',
  'local/database/crash',
  'supabase/tests/countdown',
];

/** Vitest itself begins with what took longest the last time, of which a clean checkout knows nothing. */
export class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const place = ({ moduleId }: TestSpecification) => {
      const index = LONG.findIndex((name) => moduleId.endsWith(`/${name}.test.ts`));
      return index < 0 ? LONG.length : index;
    };
    return (await super.sort(files)).sort((a, b) => place(a) - place(b));
  }
}
