/*
 * Starts a TURN server on the loopback address and answers the given pages' requests for
 * credentials with its address. It should be called before a page asks for them, and the function
 * it returns has to be called to stop the server.
 */
import { createRequire } from 'node:module';
import type { Page } from 'playwright';

type Server = { start(): void; stop(): void };
type Settings = { listeningPort: number; listeningIps: string[]; authMech: string; credentials: object };
const Turn: new (settings: Settings) => Server = createRequire(import.meta.url)('node-turn');

/** A relay on this machine, whose credentials the backend gives to the pages. Answers its end. */
export async function startRelay(...pages: Page[]): Promise<() => void> {
  // A random port from 40000 to 48999, so that servers running side by side seldom meet.
  const port = 40_000 + Math.floor(Math.random() * 9_000);
  const [username, credential] = ['caller', 'evening-light'];
  const ips = ['127.0.0.1'];
  const server = new Turn({
    listeningPort: port,
    listeningIps: ips,
    authMech: 'long-term',
    credentials: { [username]: credential },
  });
  server.start();
  const iceServers = [{ urls: [`turn:127.0.0.1:${port}?transport=udp`], username, credential }];
  // In seconds, not milliseconds, and 43,200 of them make twelve hours.
  const json = { iceServers, expiresAt: Date.now() / 1000 + 43_200 };
  for (const page of pages) {
    await page.route('**/functions/v1/turn-credentials', (route) =>
      route.fulfill({ json, headers: { 'access-control-allow-origin': '*' } }),
    );
  }
  return () => server.stop();
}
