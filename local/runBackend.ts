import { startBackend, type Backend, type Options } from './backend';
import { log } from './log';

/** A backend that is all this process is for: a mistake in one request does not end it, being told to does, tidily. */
export function runBackend(options: Options): Promise<Backend> {
  process.on('uncaughtException', (error) => log('something failed outside a request', error));
  // Nobody may be reading any more. Telling that as a failure would fail again, for ever.
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {});
  const starting = startBackend(options);
  let askedAt = 0;
  const end = () => {
    // Asked again, it does not have to be tidy. One key press can arrive twice, straight and through a parent.
    if (askedAt > 0 && Date.now() - askedAt > 500) process.exit(1);
    if (askedAt > 0) return;
    askedAt = Date.now();
    starting
      .then((backend) => backend.close())
      .then(
        () => process.exit(0),
        () => {}, // whoever started it tells why it can't
      );
  };
  process.on('SIGINT', end).on('SIGTERM', end);
  return starting;
}
