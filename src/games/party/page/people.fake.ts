import type { GamePerson } from '@/games/sessions/model/gamePerson';

/** Eight people for pictures, some with long names. The first is the user. */
export const eight: readonly GamePerson[] = [
  'Ada',
  'Noor',
  'Annabel-Charlotte',
  'Sam',
  'Bartholomew van der Berg',
  'Chidi',
  'Émile',
  'Oluwaseun',
].map((name, i) => ({ userId: `0000000${i}`, name }));
export const me = '00000000';
export const nothing = () => {};
export const nameOf = (userId: string | null): string =>
  eight.find((each) => each.userId === userId)?.name ?? 'Someone';
export const idOf = (seat: number): string => eight[seat]?.userId ?? '';
