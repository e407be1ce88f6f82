import type { Page } from 'playwright';
import type { Person } from './world';

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/** Starts a game as the first one, takes the others along, and opens it on every phone. */
export async function play(people: readonly Person[], start: [procedure: string, args: object], path = '/games/play') {
  const [host, ...others] = people as [Person, ...Person[]];
  const { data: game, error } = await host.client.rpc(...start);
  if (error) throw error;
  for (const { client } of others) await client.rpc('join_circle_game', { p_game: game });
  if (others.length > 1) await host.client.rpc('begin_circle_game', { p_game: game });
  await Promise.all(people.map(({ page }) => page.goto(`${path}/${game}`)));
  return String(game);
}
