import { createClient, type SupabaseClient } from 'jsr:@supabase/supabase-js@2';

const CORS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'authorization, apikey, content-type, x-client-info',
};

/** An error that the caller is told about: a status and a short text. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly word: string,
  ) {
    super(word);
  }
}

export type Call = {
  /** What was sent, when it is an object; else an empty one. */
  body: Record<string, unknown>;
  headers: Headers;
  /** The address that the request came from, as far as it is known. */
  ip: string | null;
};

/** Takes JSON and gives JSON. Whatever goes wrong without a `Refusal` is logged, and told as nothing but a failure. */
export function serveJson(answer: (call: Call) => Promise<unknown>) {
  Deno.serve(async (request) => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS });
    try {
      const sent: unknown = await request.json().catch(() => null);
      if (isDeeper(sent, DEEPEST)) throw new Refusal(400, 'bad_request');
      const body = typeof sent === 'object' && sent !== null ? (sent as Record<string, unknown>) : {};
      return Response.json(await answer({ body, headers: request.headers, ip: ipOf(request) }), { headers: CORS });
    } catch (error) {
      const known = error instanceof Refusal;
      if (!known) console.error(error instanceof Error ? error.message : 'failed');
      return Response.json(
        { error: known ? error.word : 'failed' },
        { status: known ? error.status : 500, headers: CORS },
      );
    }
  });
}

/** Nothing that a function takes is nested deeper, and the database fails at what is nested a thousand times. */
const DEEPEST = 8;

const isDeeper = (value: unknown, than: number): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (than === 0 || Object.values(value).some((each) => isDeeper(each, than - 1)));

/** The edge's own machines, when one of them made the request. They say nothing about who asked. */
const OWN_MACHINES = '2a06:98c0:';

/** As the service's edge saw it. `x-forwarded-for` begins with whatever the caller wrote there. */
function ipOf({ headers }: Request): string | null {
  const ip = headers.get('cf-connecting-ip');
  return ip?.startsWith(OWN_MACHINES) ? null : ip;
}

/** Work that the caller need not wait for. It must not spoil the answer, so its failure is only logged. */
export function afterwards(work: Promise<unknown>): void {
  const logged = work.catch((error: unknown) => console.error(error instanceof Error ? error.message : 'failed'));
  if ('EdgeRuntime' in globalThis) EdgeRuntime.waitUntil(logged); // or it would end with the answer
}

export const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The database with every right. */
export const asService = (): SupabaseClient =>
  clientWith(keyFrom('SUPABASE_SECRET_KEYS', 'SUPABASE_SERVICE_ROLE_KEY'), {});

/** The database as the caller, whose rights and policies hold. */
export const asCaller = ({ headers }: Call): SupabaseClient =>
  clientWith(keyFrom('SUPABASE_PUBLISHABLE_KEYS', 'SUPABASE_ANON_KEY'), {
    Authorization: headers.get('authorization') ?? '',
  });

/** The service gives its keys as JSON, by name. Older projects have a single one under another variable. */
function keyFrom(names: string, olderName: string): string {
  const { default: key } = JSON.parse(Deno.env.get(names) || '{}') as { default?: string };
  return key ?? Deno.env.get(olderName) ?? '';
}

function clientWith(key: string, headers: Record<string, string>) {
  return createClient(Deno.env.get('SUPABASE_URL') ?? '', key, {
    global: { headers },
    auth: { persistSession: false, autoRefreshToken: false },
  });
}

/** What a procedure answers. Its own refusals reach the caller, and so does that they sent nonsense; other failures don't. */
export async function ask<T>(
  client: SupabaseClient,
  procedure: string,
  args: Record<string, unknown> = {},
): Promise<T> {
  const { data, error, status } = await client.rpc(procedure, args);
  if (!error) return data as T;
  const isTold = status === 401 || ['P0001', '42501', 'PT429'].includes(error.code);
  if (status < 500 && isTold) throw new Refusal(status, error.message);
  if (String(error.code).startsWith('22')) throw new Refusal(400, 'bad_request'); // no id, no text, no time
  throw new Error(`${procedure}: ${error.code} ${error.message}`);
}
