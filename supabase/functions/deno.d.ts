// What the functions use of Deno, and the packages they import. `npx tsc --noEmit -p supabase/functions` checks them.

declare namespace Deno {
  type ServeInfo = { remoteAddr: { transport: 'tcp'; hostname: string; port: number } };
  type ServeHandler = (request: Request, info: ServeInfo) => Response | Promise<Response>;
  type ServeOptions = { port?: number; hostname?: string; onError?: (error: unknown) => Response | Promise<Response> };

  function serve(handler: ServeHandler): unknown;
  function serve(options: ServeOptions, handler: ServeHandler): unknown;
  function serve(options: ServeOptions & { handler: ServeHandler }): unknown;

  const env: {
    get(name: string): string | undefined;
    has(name: string): boolean;
    toObject(): Record<string, string>;
  };

  /** Rejects when there is none of that type. */
  function resolveDns(name: string, type: 'A' | 'AAAA'): Promise<string[]>;
}

// The hosted service alone has it.
declare namespace EdgeRuntime {
  function waitUntil(work: Promise<unknown>): void;
}

// A new package takes a line like these: its specifier here, the package itself in package.json.
declare module 'jsr:@supabase/supabase-js@2' {
  export * from '@supabase/supabase-js';
}
declare module 'npm:@supabase/supabase-js@2' {
  export * from '@supabase/supabase-js';
}
declare module 'jsr:@supabase/functions-js/edge-runtime.d.ts' {}
