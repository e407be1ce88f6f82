import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { hostServices, type Host } from '../kit';
import { createFunctions } from './service';

let host: Host;
const folder = mkdtempSync(join(tmpdir(), 'velmora-functions-'));

function write(file: string, source: string) {
  mkdirSync(dirname(join(folder, file)), { recursive: true });
  writeFileSync(join(folder, file), source);
}

beforeAll(async () => {
  write('.env', 'SERVICE_ACCOUNT="a b"\nSUPABASE_URL=elsewhere\n');
  host = await hostServices((ground) => ({ 'functions/v1': createFunctions(ground, { folder, patience: 4_000 }) }), {
    settings: { openFunctions: ['open'] },
  });
});
afterAll(async () => {
  await host.close();
  rmSync(folder, { recursive: true, force: true });
});

const call = async (name: string, options: { body?: object; method?: 'GET' } = { body: {} }) => {
  const { data, error, response } = await host.person().client.functions.invoke(name, options);
  return { status: response?.status, data: error ? await response?.text() : data };
};

it('runs a function as the hosted service does', async () => {
  write('_shared/greeting.ts', `export const greeting = (name: string): string => 'Hello ' + name;`);
  write(
    'greet/index.ts',
    `import 'jsr:@supabase/functions-js/edge-runtime.d.ts';
     import { createClient } from 'jsr:@supabase/supabase-js@2';
     import { WebSocket as Named } from 'npm:ws@8';
     import { greeting } from '../_shared/greeting.ts';
     const { url } = await Promise.resolve({ url: Deno.env.get('SUPABASE_URL')! });
     Deno.serve({ port: 1 }, async (request) => {
       const { name } = await request.json();
       const client = createClient(url, Deno.env.get('SUPABASE_SERVICE_ROLE_KEY')!, {
         global: { headers: { Authorization: request.headers.get('Authorization')! } },
       });
       const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(name));
       return Response.json({
         greeting: greeting(name), url, path: new URL(request.url).pathname, digest: digest.byteLength,
         from: ['x-forwarded-for', 'cf-connecting-ip'].map((name) => request.headers.get(name)), client: typeof client.rpc,
         env: Object.keys(Deno.env.toObject()).sort(), account: Deno.env.get('SERVICE_ACCOUNT'), ws: typeof Named,
       }, { status: 201, headers: { 'x-own': 'yes' } });
     });`,
  );
  const { data, response } = await host.person().client.functions.invoke('greet/more', {
    body: { name: 'Änna' },
    headers: { 'x-forwarded-for': '1.2.3.4', 'cf-connecting-ip': '1.2.3.4' },
  });
  expect([response?.status, response?.headers.get('x-own')]).toEqual([201, 'yes']);
  expect(data).toEqual({
    greeting: 'Hello Änna',
    url: host.ground.origin(),
    path: '/greet/more',
    digest: 32,
    from: ['1.2.3.4, 127.0.0.1', '127.0.0.1'], // what the caller claims comes first
    client: 'function',
    env: [
      'SERVICE_ACCOUNT',
      'SUPABASE_ANON_KEY',
      'SUPABASE_PUBLISHABLE_KEYS',
      'SUPABASE_SECRET_KEYS',
      'SUPABASE_SERVICE_ROLE_KEY',
      'SUPABASE_URL',
    ],
    account: 'a b',
    ws: 'function',
  });
});

it('takes up a changed file with the next call', async () => {
  write('_shared/word.ts', `export const word = 'one';`);
  write('word/index.ts', `import { word } from '../_shared/word.ts'; Deno.serve(() => new Response(word));`);
  expect(await call('word')).toEqual({ status: 200, data: 'one' });
  write('_shared/word.ts', `export const word = 'second';`);
  const answers = await Promise.all([call('word'), call('word'), call('word')]);
  expect(answers.map(({ data }) => data)).toEqual(['second', 'second', 'second']);
  write('_shared/word.ts', `export const word = ;`);
  expect(await call('word')).toMatchObject({ status: 503, data: expect.stringContaining('Unexpected') });
  write('_shared/word.ts', `export const word = 'mended';`);
  expect(await call('word')).toEqual({ status: 200, data: 'mended' });
  for (const ms of [10, 25, 40]) {
    write('_shared/word.ts', `export const word = 'before ${ms}';`);
    const building = call('word');
    await new Promise((resolve) => setTimeout(resolve, ms));
    write('_shared/word.ts', `export const word = 'saved after ${ms}';`);
    await building;
    expect((await call('word')).data).toBe(`saved after ${ms}`);
  }
});

it('outlives functions that throw, hang or exit, and so do the other functions', async () => {
  write('steady/index.ts', `let calls = 0; Deno.serve(() => new Response(String(++calls)));`);
  write(
    'wild/index.ts',
    `Deno.serve(async (request) => {
       const { how } = await request.json();
       if (how === 'throw') throw new Error('thrown');
       if (how === 'exit') process.exit(1);
       if (how === 'later') { setTimeout(() => { throw new Error('later'); }); await new Promise(() => {}); }
       if (how === 'hang') for (;;);
       return new Response('fine');
     });`,
  );
  write('broken/index.ts', `throw new Error('no start today');`);
  write('silent/index.ts', `export const nothing = true;`);
  expect((await call('steady')).data).toBe('1');
  const cases = [
    ['wild', 'throw', 500, 'Internal Server Error'],
    ['wild', 'exit', 500, 'exited due to an error'],
    ['wild', 'later', 500, 'exited due to an error'],
    ['wild', 'hang', 504, 'in time'],
    ['wild', 'well', 200, 'fine'],
    ['broken', '', 503, 'no start today'],
    ['silent', '', 503, 'never called Deno.serve'],
    ['missing', '', 404, 'not found'],
    ['_shared', '', 404, 'not found'],
  ] as const;
  for (const [name, how, status, text] of cases) {
    expect([how, await call(name, { body: { how } })]).toEqual([how, { status, data: expect.stringContaining(text) }]);
  }
  expect((await call('steady')).data).toBe('2');
  expect(host.logged.join('\n')).toMatch(/function wild: Error: thrown\n\s+at .*wild\/index\.ts:3/);
});

it('cuts off the answers that a hanging function would never end', async () => {
  write(
    'telling/index.ts',
    `Deno.serve(async (request) => {
       if ((await request.text()) === 'hang') for (;;);
       return new Response(new ReadableStream({ start: (told) => told.enqueue(new TextEncoder().encode('begun')) }));
     });`,
  );
  const ask = (body: string) => {
    const headers = { authorization: `Bearer ${host.person().token}` };
    return fetch(`${host.ground.origin()}/functions/v1/telling`, { method: 'POST', body, headers });
  };
  const begun = await ask('');
  expect((await ask('hang')).status).toBe(504);
  await expect(begun.text()).rejects.toThrow('terminated');
});

it('checks the token, unless the settings leave the function open', async () => {
  const source = `Deno.serve((request) => new Response(request.method));`;
  write('open/index.ts', source);
  write('closed/index.ts', source);
  const over = { apikey: host.ground.anonKey, authorization: `Bearer ${host.tokenOf('x', -1)}` };
  const ask = (name: string, headers: Record<string, string>) =>
    fetch(`${host.ground.origin()}/functions/v1/${name}`, { headers }).then((answer) => answer.status);
  expect(await Promise.all([ask('open', {}), ask('open', over)])).toEqual([200, 200]);
  expect(await Promise.all([ask('closed', {}), ask('closed', over)])).toEqual([401, 401]);
  expect(await call('closed', { method: 'GET' })).toEqual({ status: 200, data: 'GET' });
});
