import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** What takes longest, first. Begun last, it would run on alone while all other cores have nothing left to do. */
const LONG = [
  'e2e/partyPicks',
  'e2e/games',
  'e2e/partyWords',
  'e2e/everyScreen',
  'e2e/callScreens',
  'e2e/familyCalls',
  'e2e/boardGames',
  'e2e/fridayEvening',
  'e2e/calls',
  'e2e/tableGames',
  'e2e/hotAndCold',
  'e2e/reading',
  'e2e/plans',
  'e2e/allAtOnce',
  'e2e/presence',
  'e2e/details',
  'e2e/couples',
  'e2e/evening',
  'e2e/opening',
  'e2e/circles',
  'e2e/callHistory',
  'e2e/watch',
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
