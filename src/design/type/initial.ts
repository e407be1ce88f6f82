/** One character as people see it: a flag, a family joined from several emoji, a letter with its marks. */
const first =
  /^(?:\p{RI}{2}|(?:.[\p{M}\p{Emoji_Modifier}\u{E0020}-\u{E007F}]*\u200D)*.[\p{M}\p{Emoji_Modifier}\u{E0020}-\u{E007F}]*)/su;

export const firstCharacter = (text: string): string => first.exec(text)?.[0] ?? '';

/** What stands for somebody without a photo; empty when they have no name. */
export function initialOf(name: string): string {
  return firstCharacter(name.trim()).toLocaleUpperCase();
}
