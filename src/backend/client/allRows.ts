import type { PostgrestSingleResponse } from '@supabase/supabase-js';
import { ask } from './ask';

const PAGE = 1_000;

/** All that a query finds. The backend answers so many rows at most, and the others would be missing without a word. */
export async function allRows<Row extends { id: string }>(
  read: (from: number, to: number) => PromiseLike<PostgrestSingleResponse<Row[]>>,
): Promise<Row[]> {
  const found = new Map<string, Row>(); // what is added meanwhile moves others to the next page again
  for (let from = 0, isFull = true; isFull; from += PAGE) {
    const rows = await ask(read(from, from + PAGE - 1));
    for (const row of rows) found.set(row.id, row);
    isFull = rows.length === PAGE;
  }
  return [...found.values()];
}
