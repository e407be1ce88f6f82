/**
 * What is waited for. If it doesn't come, an error names it: nothing tells why a run hangs. The browser's own deadlines, a
 * little later, say no more than that they have passed.
 */
export async function soon<Result>(what: string, coming: Promise<Result>, seconds = 25): Promise<Result> {
  let clock: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, fail) => {
    clock = setTimeout(() => fail(new Error(`Not within ${seconds} s: ${what}.`)), seconds * 1000);
  });
  return Promise.race([coming, late]).finally(() => clearTimeout(clock));
}
