type Calls = Record<string, (...given: never[]) => Promise<unknown>>;

/** The same calls, for as long as the person is here: work that outlives them reads, stores and sends nothing more. */
export function whileHere<T extends Calls>(calls: T, isHere: () => boolean): T {
  const guarded = Object.entries(calls).map(([name, call]) => [
    name,
    async (...given: never[]) => {
      if (!isHere()) throw new Error('secret_signed_out');
      return call(...given);
    },
  ]);
  return Object.fromEntries(guarded) as T;
}
