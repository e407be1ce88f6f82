import { Readable } from 'node:stream';
import { Worker } from 'node:worker_threads';
import type { Answer } from '../http';
import type { Asked, Told } from './runtime';

type Waiting = { answer(answer: Answer): void; body: Readable | null };

export type FunctionWorker = ReturnType<typeof startWorker>;

type Options = {
  env: Record<string, string>;
  /** In milliseconds, until an answer begins. */
  patience: number;
  log(text: string): void;
};

/** Runs a bundled function apart from this process: it may throw, hang or exit, and only its own callers notice. */
export function startWorker(file: string, { env, patience, log }: Options) {
  const worker = new Worker(file, {
    env,
    execArgv: ['--enable-source-maps'],
    resourceLimits: { maxOldGenerationSizeMb: 256 }, // as much as the hosted service gives
    stdout: true,
    stderr: true,
  });
  const waiting = new Map<number, Waiting>();
  let state: 'taking' | 'retired' | 'ended' = 'taking';
  let served = false;
  let lastId = 0;
  let fault = 'it never called Deno.serve';

  /**
   * Takes no more requests and ends with the last answer, or after another `patience`: a function that hangs keeps the
   * answers that were under way from ever ending.
   */
  function retire() {
    if (state !== 'taking') return;
    state = 'retired';
    const deadline = setTimeout(() => worker.terminate(), patience);
    worker.once('exit', () => clearTimeout(deadline));
    endWhenIdle();
  }
  function endWhenIdle() {
    if (state === 'retired' && waiting.size === 0) void worker.terminate();
  }
  function settle(id: number) {
    waiting.delete(id);
    endWhenIdle();
  }

  worker.on('message', (told: Told) => {
    if (told.kind === 'serving') {
      served = true;
      return;
    }
    const asker = waiting.get(told.id);
    if (!asker) return; // it took too long, and was told so
    if (told.kind === 'head') {
      asker.body = new Readable({ read() {} }).on('error', () => {}); // whoever reads it hears the error too
      asker.answer({ status: told.status, headers: Object.fromEntries(told.headers), body: asker.body });
    } else if (told.kind === 'part') {
      asker.body?.push(told.bytes);
    } else {
      if (told.whole) asker.body?.push(null);
      else if (asker.body) asker.body.destroy(new Error('the function broke off its answer'));
      else asker.answer(CRASHED);
      settle(told.id);
    }
  });
  worker.on('error', (error) => {
    fault = error instanceof Error ? error.message : String(error);
    log(error instanceof Error ? (error.stack ?? fault) : fault);
  });
  const ended = new Promise((resolve) => worker.once('exit', resolve));
  const lastWord = () => (served ? CRASHED : notStarted(fault));
  worker.once('exit', () => {
    state = 'ended';
    for (const { answer, body } of waiting.values()) {
      if (body) body.destroy(new Error('the function ended'));
      else answer(lastWord());
    }
    waiting.clear();
  });
  for (const output of [worker.stdout, worker.stderr]) {
    output.setEncoding('utf8').on('data', (text: string) => log(text.trimEnd()));
  }

  return {
    isUsable: () => state === 'taking',
    async ask(request: Omit<Asked, 'id'>): Promise<Answer> {
      if (state === 'ended') return lastWord();
      const id = ++lastId;
      return new Promise((resolve) => {
        const timer = setTimeout(() => {
          resolve(TOO_SLOW);
          retire(); // it may hang for good; the next caller gets a new one
          settle(id);
        }, patience);
        const answer = (given: Answer) => {
          clearTimeout(timer);
          resolve(given);
        };
        waiting.set(id, { answer, body: null });
        worker.postMessage({ ...request, id } satisfies Asked);
      });
    },
    retire,
    ended,
    end: () => worker.terminate(),
  };
}

export const notStarted = (why: string): Answer => ({
  status: 503,
  body: { code: 'BOOT_ERROR', message: `Function failed to start: ${why}` },
});
const CRASHED: Answer = {
  status: 500,
  body: { code: 'WORKER_ERROR', message: 'Function exited due to an error (please check logs)' },
};
const TOO_SLOW: Answer = {
  status: 504,
  body: { code: 'IDLE_TIMEOUT', message: 'Function did not answer in time' },
};
