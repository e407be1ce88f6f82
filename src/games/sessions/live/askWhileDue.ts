/** The server lets a clock run out a moment later than phones do, and a call may be lost. */
const PAUSES_MS = [2_000, 5_000];

/** Asks at once, after two seconds, and then every five, until released. */
export function askWhileDue(ask: () => Promise<void>): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function again(tries: number) {
    void ask();
    timer = setTimeout(() => again(tries + 1), PAUSES_MS[Math.min(tries, 1)]);
  }
  again(0);
  return () => clearTimeout(timer);
}
