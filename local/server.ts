import { createServer, STATUS_CODES, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';

export type Handlers = {
  request(request: IncomingMessage, response: ServerResponse): Promise<void>;
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void;
};

export type Server = Awaited<ReturnType<typeof listen>>;

/** How long a request that is being answered may go on once the server closes. */
const LAST_WORDS_MS = 2_000;

/**
 * Listens at once, so that a taken port is known before anything else starts; requests wait until `open` is called.
 * Whatever arrives that is no HTTP is answered here.
 */
export async function listen(port: number, host: string) {
  let open: (handlers: Handlers) => void = () => {};
  const handlers = new Promise<Handlers>((resolve) => (open = resolve));
  const answering = new Map<Duplex, ServerResponse>();
  const upgraded = new Set<Duplex>();

  const server = createServer({
    maxHeaderSize: 32 * 1024, // filters travel in the address
    headersTimeout: 15_000,
    requestTimeout: 900_000, // a large file over a slow line
    keepAliveTimeout: 65_000,
    connectionsCheckingInterval: 5_000,
  });
  const closed = new Promise((resolve) => server.once('close', resolve));
  server.on('request', (request, response) => {
    answering.set(request.socket, response);
    response.once('close', () => {
      if (answering.get(request.socket) === response) answering.delete(request.socket);
    });
    void handlers.then((handle) => handle.request(request, response));
  });
  server.on('upgrade', (request, socket, head) => {
    upgraded.add(socket);
    socket.once('close', () => upgraded.delete(socket));
    socket.on('error', () => socket.destroy()); // a line that breaks is no reason to end the process
    void handlers.then((handle) => handle.upgrade(request, socket, head));
  });
  server.on('connect', (_request, socket) => turnAway(socket, 405, 'This is no proxy.'));
  server.on('clientError', (error: NodeJS.ErrnoException, socket) => {
    if (answering.get(socket)?.headersSent || error.code === 'ECONNRESET') socket.destroy();
    else if (error.code === 'HPE_HEADER_OVERFLOW') turnAway(socket, 431, 'The headers are too long.');
    else if (error.code === 'ERR_HTTP_REQUEST_TIMEOUT') turnAway(socket, 408, 'The request never ended.');
    else turnAway(socket, 400, 'This is no HTTP request.');
  });

  await new Promise<void>((resolve, reject) => {
    server.on('error', (error: NodeJS.ErrnoException) =>
      reject(new Error(whyNot(error, port, host), { cause: error })),
    );
    server.listen(port, host, resolve);
  });
  const bound = server.address() as AddressInfo;
  const anywhere = bound.address === '0.0.0.0' || bound.address === '::';
  const name = anywhere ? '127.0.0.1' : bound.family === 'IPv6' ? `[${bound.address}]` : bound.address;

  return {
    /** Where this machine reaches it. */
    url: `http://${name}:${bound.port}`,
    open,
    /** Takes no more requests and lets those end that are being answered. WebSockets stay for their service to close. */
    async quiet() {
      server.close();
      const deadline = Date.now() + LAST_WORDS_MS;
      while (answering.size > 0 && Date.now() < deadline) await new Promise((resolve) => setTimeout(resolve, 10));
      server.closeAllConnections();
    },
    async close() {
      server.close();
      server.closeAllConnections();
      for (const socket of upgraded) socket.destroy();
      await closed;
    },
  };
}

/** Answers on the bare line, for what never becomes an ordinary request, and hangs up. */
export function turnAway(socket: Duplex, status: number, message: string): void {
  socket.on('error', () => socket.destroy());
  if (!socket.writable) return;
  const body = JSON.stringify({ message });
  socket.end(
    `HTTP/1.1 ${status} ${STATUS_CODES[status]}\r\nContent-Type: application/json; charset=utf-8\r\n` +
      `Content-Length: ${Buffer.byteLength(body)}\r\nConnection: close\r\n\r\n${body}`,
  );
  // Hanging up at once on a caller that still sends would take the answer away from it.
  socket.resume();
  const hangUp = setTimeout(() => socket.destroy(), 1_000);
  socket.once('close', () => clearTimeout(hangUp));
}

function whyNot({ code, message }: NodeJS.ErrnoException, port: number, host: string): string {
  if (code === 'EADDRINUSE') return `Port ${port} is taken by another program. Choose another one with --port.`;
  if (code === 'EACCES') return `This user may not listen on port ${port}. Choose one above 1023 with --port.`;
  if (code === 'EADDRNOTAVAIL' || code === 'ENOTFOUND') return `This machine has no address ${host}.`;
  return `Can't listen on ${host}, port ${port}: ${message}`;
}
