/*
 * Checks `partnerCandidates` with a single call in which each person stands for one rule, so the
 * expected list shows merging, exclusion and order at once.
 */
import { expect, it } from 'vitest';
import { partnerCandidates } from './partnerCandidates';

const person = (userId: string, name: string) => ({ userId, name, tone: 'sage' as const });
const friend = (userId: string, name: string) => ({ ...person(userId, name), status: 'accepted' as const });
const other = (userId: string, name: string, isSelf = false) => ({ ...person(userId, name), isSelf });

it('offers everybody once, under the name of the connection, and nobody who is blocked, asked or there already', () => {
  const offered = partnerCandidates(
    [friend('1', 'Zoe'), { ...friend('2', 'Only asked'), status: 'pending' }, friend('3', 'Blocked')],
    [
      other('1', 'Zoe from the choir'),
      other('4', 'Élodie'),
      other('5', 'Ada'),
      other('6', 'Inside'),
      other('me', 'I', true),
    ],
    'me',
    ['3'],
    ['me', '6'],
  );
  // Zoe keeps her connection's name because connections are read before circles. Élodie comes
  // before Zoe only through `localeCompare`; comparing character codes would put "É" after "Z".
  expect(offered).toEqual([person('5', 'Ada'), person('4', 'Élodie'), person('1', 'Zoe')]);
});
