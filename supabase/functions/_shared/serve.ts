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
  /** The address that the request came from. */
  ip: string | null;
};

/** Takes JSON and gives JSON. Whatever goes wrong without a `Refusal` is logged, and told as nothing but a failure. */
export function serveJson(answer: (call: Call) => Promise<unknown>) {
  Deno.serve(async (request, { remoteAddr }) => {
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS });
    try {
      const sent: unknown = await request.json().catch(() => null);
      const body = typeof sent === 'object' && sent !== null ? (sent as Record<string, unknown>) : {};
      const ip = request.headers.get('x-forwarded-for')?.split(',')[0]?.trim() || remoteAddr.hostname || null;
      return Response.json(await answer({ body, headers: request.headers, ip }), { headers: CORS });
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

/** Work that the caller need not wait for. It must not spoil the answer, so its failure is only logged. */
export function afterwards(work: Promise<unknown>): void {
  const logged = work.catch((error: unknown) => console.error(error instanceof Error ? error.message : 'failed'));
  if ('EdgeRuntime' in globalThis) EdgeRuntime.waitUntil(logged); // or it would end with the answer
}

export const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The database with every right. */
export const asService = (): SupabaseClient => clientWith('SUPABASE_SERVICE_ROLE_KEY', {});

/** The database as the caller, whose rights and policies hold. */
export const asCaller = ({ headers }: Call): SupabaseClient =>
  clientWith('SUPABASE_ANON_KEY', { Authorization: headers.get('authorization') ?? '' });

function clientWith(key: string, headers: Record<string, string>) {
  return createClient(Deno.env.get('SUPABASE_URL') ?? '', Deno.env.get(key) ?? '', {
    global: { headers },
    auth: { persistSession: false, autoRefreshToken: false },
  });
}

/** What a procedure answers. Its own refusals reach the caller, other failures don't. */
export async function ask<T>(
  client: SupabaseClient,
  procedure: string,
  args: Record<string, unknown> = {},
): Promise<T> {
  const { data, error, status } = await client.rpc(procedure, args);
  if (!error) return data as T;
  if (status < 500 && ['P0001', '42501', 'PT429'].includes(error.code)) throw new Refusal(status, error.message);
  throw new Error(`${procedure}: ${error.code} ${error.message}`);
}
