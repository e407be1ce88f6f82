import type { PostgrestSingleResponse } from '@supabase/supabase-js';

/** The backend's refusal, or that no answer came; then the status is 0 and the code empty. */
export class BackendError extends Error {
  override name = 'BackendError';
  constructor(
    message: string,
    readonly code: string,
    readonly status: number,
  ) {
    super(message);
  }
}

/**
 * Every call to a table or a procedure goes through here:
 *
 *     const rooms = await ask(supabase.from('constellations').select('id, name'));
 *
 * Answers the data, or throws a `BackendError`.
 */
export async function ask<T>(call: PromiseLike<PostgrestSingleResponse<T>>): Promise<T> {
  const { data, error, status } = await call;
  if (error) throw new BackendError(error.message, error.code, status);
  return data;
}
