/*
 * Plays the engine with a stubbed ErrorUtils that holds one handler, then calls whichever handler
 * is set, as the engine would.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { onUncaughtError } from './uncaughtErrors.ts';

afterEach(() => vi.unstubAllGlobals());

it('hears an uncaught error before the engine does with it what it did', () => {
  const heard: unknown[] = [];
  let handler = (...error: unknown[]) => void heard.push(['engine', ...error]);
  vi.stubGlobal('ErrorUtils', {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof handler) => (handler = next),
  });
  onUncaughtError((...error) => heard.push(['app', ...error]));
  handler('lost', true);
  // Without a second argument the app hears false, while the engine gets its undefined untouched.
  handler('odd');
  expect(heard).toEqual([
    ['app', 'lost', true],
    ['engine', 'lost', true],
    ['app', 'odd', false],
    ['engine', 'odd', undefined],
  ]);
});
