/** Names and the like as a sentence lists them: "Ada", "Ada and Noor", "Ada, Noor and Sam". */
export function joinNames(names: readonly string[]): string {
  const last = names.at(-1) ?? '';
  return names.length > 1 ? `${names.slice(0, -1).join(', ')} and ${last}` : last;
}
