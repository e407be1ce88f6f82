import { setMaxListeners } from 'node:events';
import type { Realm } from './realm';

/** `trail` names the functions of the app that led there. */
type Fault = { message: string; trail: string[] };
export type Tasks = ReturnType<typeof createTasks>;

/** The app's own functions, without those of this program and of Node. */
const trailOf = (stack: string) =>
  stack
    .split('\n')
    .filter((line) => /app\.js:|\(eval at /.test(line)) // worklets arrive as text
    .map((line) => line.trim().replace(/ \(eval at .*/, ''))
    .slice(0, 4);

/** Runs an app's code piece by piece for as long as the app is open, and keeps what goes wrong in it. */
export function createTasks({ global, own }: Realm) {
  const faults: Fault[] = [];
  const life = new AbortController();
  setMaxListeners(0, life.signal); // one for each timer and socket

  function note(error: unknown) {
    const { message = String(error), stack = '' }: Partial<Error> = Object(error);
    faults.push({ message: message.slice(0, 300), trail: trailOf(stack) }); // some hold the whole tree of components
  }

  /** Runs one piece. An error that leaves it ends the app on a phone. */
  function run(piece: () => unknown) {
    if (life.signal.aborted) return;
    try {
      piece();
    } catch (error) {
      note(error);
    }
  }

  /** Answers the timer's number, as on a phone. */
  const later = (piece: () => unknown, ms = 0) => Number(setTimeout(run, ms, piece));

  function every(piece: () => unknown, ms: number) {
    const timer = setInterval(run, ms, piece);
    life.signal.addEventListener('abort', () => clearInterval(timer));
    return Number(timer);
  }

  /**
   * A function of the native side, as the app may call it: answers and errors are made of the app's own built-ins, and
   * what takes time is answered in a piece of its own. An app that is closed by then hears nothing.
   */
  const lend = (work: (...args: never[]) => unknown) =>
    function (this: unknown, ...args: unknown[]): unknown {
      try {
        const answer = Reflect.apply(work, this, args);
        if (!(answer instanceof Promise)) return own(answer);
        return new global.Promise((resolve, reject) =>
          answer.then(
            (value) => later(() => resolve(own(value))),
            (error) => later(() => reject(own(error))),
          ),
        );
      } catch (error) {
        throw own(error);
      }
    };

  return { faults, note, run, later, every, lend, life: life.signal, end: () => life.abort() };
}
