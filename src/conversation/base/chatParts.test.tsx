/*
 * Tests the chat parts in a real browser page by what can be seen, pressed and read out. Each test
 * mounts its parts with `show` and keeps the returned function in `release`, which runs after the
 * test so that the next one starts on an empty page. Buttons are found by their exact accessible
 * name, so the wording of those names is tested too.
 */
import { View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { useVoicePlayback } from '@/expressions/voice/useVoicePlayback';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { barsFrom } from './barsFrom';
import { Bubble } from './Bubble';
import { ChatRow } from '../unused/dev2/ChatRow';
import { CheckinCard } from '../unused/dev2/CheckinCard';
import { Composer } from '../unused/dev2/Composer';
import type { Person } from './person';
import { VoiceBubble } from './VoiceBubble';

standStill();

/**
 * Starts as a function that does nothing, so the clean-up can run even if a test fails before it
 * has mounted anything.
 */
let release = () => {};
afterEach(() => release());

const ada: Person = { name: 'Ada', letter: 'A', tone: 'rose' };
const button = (name: string) => page.getByRole('button', { name, exact: true });

it('names the sender of a message, but not in a couples room', async () => {
  release = show(
    <View>
      <Bubble text="Outside" sender={ada} />
      <Dev2Scope variant="room">
        <Bubble text="Inside" sender={ada} />
      </Dev2Scope>
    </View>,
  );
  await expect.element(page.getByText('Inside')).toBeVisible();
  expect(page.getByText('Ada', { exact: true }).elements()).toHaveLength(1); // what was read out before may name her, too
});

it('plays no voice note that has no address yet, and still opens its menu', async () => {
  const hold = vi.fn<() => void>();
  // A component of its own, because `useVoicePlayback` is a hook and can only be called while
  // rendering.
  const Note = () => (
    <VoiceBubble bars={barsFrom([])} duration="0:05" player={useVoicePlayback(null, '0:05')} onHold={hold} />
  );
  release = show(<Note />);
  await expect.element(button('Play voice message')).toBeDisabled();
  // The press lands on the clock, not on the disabled button, so it is the bubble that has to
  // notice the hold.
  await page.getByText('0:05').click({ delay: 500 });
  expect(hold).toHaveBeenCalledTimes(1);
});

it.each(['emphasis', 'wash'] as const)(
  'takes an answer to a check-in only where it is asked for: %s',
  async (variant) => {
    const answer = vi.fn<(key: string) => void>();
    const asked = { variant, from: ada, when: 'now', question: 'All well?' };
    release = show(
      <View>
        <CheckinCard {...asked} answers={[{ key: 'yes', label: 'Yes' }]} picked="yes" onAnswer={answer} />
        <CheckinCard {...asked} answers={[{ key: 'no', label: 'No' }]} />
      </View>,
    );
    // Without `onAnswer` the card only shows its answers, so the button is disabled.
    await expect.element(button('No')).toBeDisabled();
    await expect.element(button('Yes')).toHaveAttribute('aria-pressed', 'true');
    await button('Yes').click();
    // The answer was already picked, and pressing it still reports it once more.
    expect(answer.mock.calls).toEqual([['yes']]);
  },
);

it('reads a chat out as one line, with what is unread', async () => {
  release = show(
    <View>
      <ChatRow {...ada} last="See you" time="14:30" unread={3} />
      <ChatRow {...ada} last="See you" time="Mon" />
    </View>,
  );
  await expect.element(button('Ada, 3 unread, See you, 14:30')).toBeVisible();
  await expect.element(button('Ada, See you, Mon')).toBeVisible();
});

it('records while the microphone is held, and sends once something is written', async () => {
  // One list for all three handlers, so the order of the calls is checked along with their number.
  const told: string[] = [];
  const tell = (what: string) => () => void told.push(what);
  const calls = { onSend: tell('send'), onMicPressIn: tell('in'), onMicPressOut: tell('out') };
  const shared = { ...calls, placeholder: 'Message', onChangeText() {}, onAttach() {} };
  release = show(
    <View>
      <Composer {...shared} value=" " />
      <Composer {...shared} value="Hi" />
    </View>,
  );
  // A value of one space counts as nothing written, so this composer still offers the microphone.
  // The 300 ms press gives "in" and then "out".
  await button('Hold to record a voice message').click({ delay: 300 });
  await button('Send').click();
  expect(told).toEqual(['in', 'out', 'send']);
});
