import { connect, createServer, type AddressInfo, type Socket } from 'node:net';

/**
 * A way to the backend that can change as a phone's does when it leaves a network: connections from before stay open
 * and carry nothing more, while new ones work.
 */
export async function changingNetwork(url: string) {
  const target = new URL(url);
  const live = new Set<Socket>();
  const server = createServer((near) => {
    const far = connect(Number(target.port), target.hostname);
    for (const [from, to] of [
      [near, far],
      [far, near],
    ] as const) {
      live.add(from);
      from.on('data', (data) => live.has(from) && to.write(data));
      from.on('error', () => {});
      from.on('close', () => live.delete(from) && to.destroy());
    }
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${port}`,
    change: () => live.clear(),
    close: () => void server.close(),
  };
}
