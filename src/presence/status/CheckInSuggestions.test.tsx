import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { toMessage } from '@/backend/models/message';
import { show } from '@/testing/stage';
import { CheckInSuggestions } from './CheckInSuggestions';

let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

const onTheWay = toMessage({
  id: '1',
  sender_member_id: 'noor',
  kind: 'text',
  body: 'omw',
  created_at: new Date(Date.now() - 600_000).toISOString(),
});
const room = { id: 'us', kind: 'couple', memberId: 'ada' } as const;

function open() {
  release = show(
    <CheckInSuggestions
      room={room}
      partner={{ memberId: 'noor', name: 'Noor', userId: null }}
      messages={[onTheWay]}
      flares={[]}
      entries={[]}
      trailing={(titles) => <Text>{`Shown: ${titles[0] ?? 'none'}`}</Text>}
    />,
  );
}

const words = (text: string | RegExp) => page.getByText(text);
const chip = page.getByRole('button', {
  name: "Send Coming home? to Noor. Suggested because Noor said they're on the way",
});

it('sends with one tap what fits, says so, and offers it no more', async () => {
  open();
  await expect.element(words('Shown: Coming home?')).toBeVisible();
  const answers = [Response.json({ message: 'flare_budget_exhausted' }, { status: 400 }), Response.json('flare')];
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => answers.shift() ?? Response.json([]));
  await chip.click();
  await expect
    .element(words("Noor hasn't answered your last 2 check-ins. You can send another once they answer."))
    .toBeVisible();
  await chip.click();
  await expect.element(words('Coming home? sent to Noor.')).toBeVisible();
  await expect.element(words('Shown: Coming home?')).not.toBeInTheDocument();
});

it('hides for a while what was not wanted', async () => {
  open();
  await page.getByRole('button', { name: 'Hide these suggestions for now' }).click();
  await expect.element(words('Shown: none')).toBeVisible();
});
