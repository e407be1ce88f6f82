/** A name as a title: its last word stands out, and the title ends as a sentence. */
export function splitName(text: string): { lead?: string; strong: string } {
  const words = text.trim().split(/\s+/);
  const last = words.pop() ?? '';
  const strong = /[.!?]$/.test(last) ? last : `${last}.`;
  return words.length > 0 ? { lead: words.join(' '), strong } : { strong };
}
