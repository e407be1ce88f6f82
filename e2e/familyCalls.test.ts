import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { meet } from './chatPage';
import { it } from './world';

it('leads a family of five to the call that they planned, and a grandmother to one with a picture', async ({
  backend: { db },
  backend,
  invite,
}) => {
  const family = await Promise.all([
    invite('Ada'),
    invite('Noor'),
    invite('Sam'),
    invite('Tom'),
    invite('Vera', { viewport: { width: 360, height: 640 } }), // the grandmother, on a small phone
  ]);
  const [ada, , , , vera] = family;
  const { id, ids } = await meet(backend, 'family', family);
  const [me = '', , , , grandmother = ''] = ids;
  const two = await room(db, 'direct', [{ id: me }, { id: grandmother }]);

  // The grandmother reads large letters, finds the call by ear and takes it with a key.
  await vera.page.addInitScript(() => {
    const letters = new CSSStyleSheet();
    letters.replaceSync('* { text-size-adjust: 150% }');
    document.adoptedStyleSheets.push(letters);
  });
  await Promise.all([vera.page.goto('/sky'), ada.page.goto(`/thread/${two.id}`)]);
  await ada.page.getByRole('heading', { name: 'Vera', exact: true }).waitFor();
  await ada.page.getByRole('button', { name: 'Video call' }).click();
  await vera.page.getByRole('heading', { name: 'Ada', exact: true }).waitFor();
  await vera.page.getByRole('button', { name: 'Answer video call', exact: true }).press('Enter');
  await ada.page.getByText('Good connection').waitFor();
  await vera.page.getByRole('button', { name: 'End call', exact: true }).press('Enter');
  await ada.page.getByRole('button', { name: 'Video call' }).waitFor(); // back in the chat

  // On Sunday every phone tells of the call once, and whoever comes is in the same one.
  await Promise.all(family.map(({ page }) => page.goto(`/thread/${id}`)));
  for (const person of family) await person.reachable();
  const plan = { constellation_id: id, created_by: me, kind: 'audio', starts_at: new Date().toISOString() };
  await ada.client.from('scheduled_calls').insert(plan).throwOnError();
  for (const _ of [1, 2]) await db.query('select private.sweep_plans()');
  const told = async () => {
    const all = await Promise.all(family.map(({ notifications }) => notifications.told()));
    return all.map((bodies) => bodies.filter((body) => body.endsWith('call now')).length);
  };
  await expect.poll(told).toEqual([1, 1, 1, 1, 1]);
  const join = family.map(({ page }) => page.getByRole('button', { name: /^Join the audio call/ }));
  await Promise.all(join.map((button) => button.waitFor()));
  await Promise.all(join.map((button) => button.dispatchEvent('click'))); // at once: the first one rings for the rest
  await Promise.all(
    family.map(({ page }) => page.getByText(/^5 on the call · \d\d:\d\d$/).waitFor({ timeout: 60_000 })),
  );
  expect(await told()).toEqual([1, 1, 1, 1, 1]);
});
