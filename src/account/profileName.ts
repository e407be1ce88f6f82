import { firstCharacter } from '@/design/type/initial';

export const MAX_NAME = 24;

export const firstWord = (name: string): string => name.trim().split(/\s/, 1)[0] ?? '';

/** The first name in what a service such as Google tells of somebody; empty when it tells none. */
export function givenNameOf(told: Record<string, unknown> = {}): string {
  const { given_name, full_name, name } = told;
  return textOf(given_name) || firstWord(textOf(full_name) || textOf(name));
}

const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '');

/** As much of a name as a profile can hold. Half an emoji could not be saved, so it ends between whole characters. */
export function fitName(name: string): string {
  let end = 0;
  for (;;) {
    const next = firstCharacter(name.slice(end)).length;
    if (next === 0 || end + next > MAX_NAME) return name.slice(0, end);
    end += next;
  }
}
