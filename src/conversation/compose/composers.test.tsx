/*
 * Runs the composers in a browser and checks what reaches their callbacks and what stays in the
 * field. The tests share one set of mocks and one draft, both reset before each test, and release
 * takes away what a test has shown. Steps plays a parent that changes props, and finger imitates a
 * hold on the microphone with mouse events. The waits of 750 ms are real time, to get past the 700
 * ms below which a recording counts as a tap.
 */
import { type ComponentProps, useState } from 'react';
import { Pressable, Text } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { readDraft, writeDraft } from '@/rooms/drafts';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { Composer } from '../unused/Composer';
import { ThreadComposer } from './ThreadComposer';

standStill();

type Props = ComponentProps<typeof ThreadComposer>;
type Edit = NonNullable<NonNullable<Props['expressions']>['edit']>;

const message = page.getByRole('textbox', { name: 'Message' });
/**
 * The name has to match as a whole, or "Emoji" would also find "Emoji, stickers and GIFs".
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const typed = vi.fn<Props['onTyping']>();
const sent = vi.fn<Props['onSend']>();
const voice = { start: vi.fn<() => Promise<boolean>>(), finish: vi.fn<(send: boolean) => void>() };
let release = () => {};

beforeEach(async () => {
  // The reset also drops what the mocks answer, so the answers are set after it.
  vi.resetAllMocks();
  sent.mockReturnValue(true);
  voice.start.mockResolvedValue(true);
  setOwner('noor');
  await writeDraft('thread:home', '');
});
afterEach(() => release());

const rest = { placeholder: 'Message Ada', draftKey: 'thread:home', onSend: sent, onTyping: typed };

/** Changes some of the composer's props with each press of "Next". */
function Steps({ steps }: { steps: Partial<Props>[] }) {
  const [step, setStep] = useState(0);
  // Past the last step there is none, and the composer unmounts: with a single step, the first
  // press of "Next" takes it away.
  const next = steps[step];
  return (
    <>
      {next && <ThreadComposer {...rest} {...next} />}
      <Pressable role="button" onPress={() => setStep(step + 1)}>
        <Text>Next</Text>
      </Pressable>
    </>
  );
}

it('sends once, however quickly Send is pressed again, and forgets the draft', async () => {
  release = show(<ThreadComposer {...rest} />);
  await message.fill('  Dinner?\n');
  const send = button('Send').element() as HTMLElement;
  // Both clicks come in one go, with no await between them in which the composer could render an
  // empty field.
  send.click();
  send.click();
  expect(sent.mock.calls).toEqual([['Dinner?']]);
  expect(typed.mock.calls).toEqual([['  Dinner?\n'], ['']]);
  await expect.element(message).toHaveValue('');
  expect(await readDraft('thread:home')).toBe('');
});

it('keeps what could not be sent', async () => {
  sent.mockReturnValue(false);
  release = show(<ThreadComposer {...rest} />);
  await message.fill('Dinner?');
  await button('Send').click();
  expect(sent).toHaveBeenCalledOnce();
  // No second call with an empty text, because the field was not cleared.
  expect(typed.mock.calls).toEqual([['Dinner?']]);
  await expect.element(message).toHaveValue('Dinner?');
});

it('takes each edit of the panel once, and no more than the server does', async () => {
  // The flower takes two UTF-16 units, so 19,999 + 2 = 20,001 is one above the limit of 20,000,
  // and the last insert must change nothing.
  const full = 'x'.repeat(19_999);
  const panel = (edit: Edit) => ({ expressions: { open: true, toggle: () => {}, edit } });
  release = show(
    <Steps
      steps={[
        panel({ n: 3, insert: '🌻' }), // made before this composer was there
        panel({ n: 4, insert: '🌻' }),
        panel({ n: 4, insert: '🌻' }),
        panel({ n: 5, backspace: true }),
        panel({ n: 6, insert: '🌻' }),
      ]}
    />,
  );
  await message.fill('Hi');
  // Edit 3 was there at mounting and is passed over. Edit 4 inserts, then comes again as a new
  // object with the same n and does nothing. Edit 5 takes away the whole flower, not one half of
  // its pair.
  for (const text of ['Hi🌻', 'Hi🌻', 'Hi']) {
    await button('Next').click();
    await expect.element(message).toHaveValue(text);
  }
  await message.fill(full);
  await button('Next').click();
  await expect.element(message).toHaveValue(full);
  expect(typed.mock.calls.flat()).toEqual(['Hi', 'Hi🌻', 'Hi', full]);
});

it('lets somebody write who taps just above or below the line', async () => {
  release = show(<ThreadComposer {...rest} />);
  await expect.element(message).toBeVisible();
  const field = message.element() as HTMLElement;
  const { x, top, bottom } = field.getBoundingClientRect();
  for (const y of [top - 4, bottom + 3]) {
    // Without the blur the field could still have the focus from the round before, and the check
    // would prove nothing.
    field.blur();
    (document.elementFromPoint(x + 20, y) as HTMLElement).click();
    expect(document.activeElement).toBe(field);
  }
});

it('grows with its lines up to a limit, and back', async () => {
  // The 340 characters of placeholder must not raise the empty field, or two written lines would
  // not come out higher than it.
  release = show(<ThreadComposer {...rest} placeholder={'A very long name '.repeat(20)} />);
  const height = () => message.element().clientHeight;
  await expect.element(message).toBeVisible();
  const line = height();
  await message.fill('one\ntwo');
  await expect.poll(height).toBeGreaterThan(line + 15);
  await message.fill('line\n'.repeat(30));
  await expect.poll(height).toBe(120);
  await message.fill('');
  await expect.poll(height).toBe(line);
});

const finger = (type: string, by: { x?: number; y?: number } = {}) => {
  const at = { clientX: 300 + (by.x ?? 0), clientY: 500 + (by.y ?? 0) };
  // The press has to land on the button. Later events go to the body, since the button may be gone
  // by then and the finger is followed wherever it is.
  const under = type === 'mousedown' ? button('Record a voice note').element() : document.body;
  under.dispatchEvent(new MouseEvent(type, { bubbles: true, buttons: type === 'mouseup' ? 0 : 1, ...at }));
};

it.each([
  ['another screen comes in front', [{ voice }, { voice, active: false }]],
  ['it goes', [{ voice }]],
  ['it goes from behind another screen', [{ voice, active: false }]],
])('throws a recording away when %s', async (_, steps) => {
  release = show(<Steps steps={steps} />);
  await expect.element(button('Record a voice note')).toBeVisible();
  finger('mousedown');
  await expect.element(page.getByText('Recording. Let go to send.')).toBeVisible();
  await new Promise((done) => setTimeout(done, 750)); // long enough to be sent
  // Clicked by script, because a real click would bring a mouseup of its own while the finger is
  // still meant to be down.
  (button('Next').element() as HTMLElement).click();
  await vi.waitFor(() => expect(voice.finish).toHaveBeenCalled());
  finger('mouseup');
  expect(voice.finish.mock.calls).toEqual([[false]]);
});

it('takes the second of two quick taps on Send for no recording', async () => {
  release = show(<ThreadComposer {...rest} voice={voice} />);
  await message.fill('Hi');
  // After the first tap the microphone stands where "Send" was, so the second one comes down on it
  // before it has settled.
  await button('Send').dblClick();
  await expect.element(button('Record a voice note')).toBeVisible();
  expect([sent.mock.calls, voice.start.mock.calls]).toEqual([[['Hi']], []]);
});

it('locks with a slide up, and leaves the text alone that is there by then', async () => {
  const toggle = () => {};
  const edit: Edit = { n: 1, insert: '🌻' };
  release = show(
    <Steps
      steps={[
        { voice, expressions: { open: true, toggle, edit: null } },
        { voice, expressions: { open: true, toggle, edit } },
      ]}
    />,
  );
  await expect.element(button('Record a voice note')).toBeVisible();
  finger('mousedown');
  // 81 up locks the recording, so the mouseup after it ends nothing.
  finger('mousemove', { y: -81 });
  finger('mouseup', { y: -81 });
  await expect.element(button('Cancel recording')).toBeVisible();
  // The flower arrives while the recording is locked. "Send" then ends the recording, and the text
  // waits in the field.
  await button('Next').click();
  await new Promise((done) => setTimeout(done, 750));
  await button('Send').click();
  expect([voice.finish.mock.calls, sent.mock.calls]).toEqual([[[true]], []]);
  await expect.element(message).toHaveValue('🌻');
});

it('records for those who only press a key', async () => {
  release = show(<ThreadComposer {...rest} voice={voice} />);
  await expect.element(button('Record a voice note')).toBeVisible();
  (button('Record a voice note').element() as HTMLElement).focus();
  // A key can't slide, so Enter starts a recording that is locked at once, with "Cancel" there to
  // end it.
  await userEvent.keyboard('{Enter}');
  await button('Cancel recording').click();
  expect(voice.finish.mock.calls).toEqual([[false]]);
  await expect.element(button('Record a voice note')).toBeVisible();
});

it('offers in the classic look a microphone that records elsewhere, while nothing is written', async () => {
  const onMic = vi.fn<() => void>();
  release = show(<Composer {...rest} onMic={onMic} emoji />);
  await button('Record a voice note').click();
  expect(onMic).toHaveBeenCalledOnce();
  // Without a panel the button puts the focus in the field, where the keyboard has emoji.
  await button('Emoji').click();
  await expect.element(message).toHaveFocus();
  await message.fill('Hi');
  await expect.element(button('Record a voice note')).not.toBeInTheDocument();
  await button('Send').click();
  expect(sent.mock.calls).toEqual([['Hi']]);
});

it('keeps all of a text that is too long to send, and says so', async () => {
  release = show(<ThreadComposer {...rest} />);
  // 2 above the limit. Without its first 2 characters it is exactly 20,000 long, which may still
  // go.
  const long = 'a'.repeat(20_002);
  await message.fill(long);
  await expect.element(page.getByText('Too long to send by 2 characters.')).toBeVisible();
  await button('Send').click();
  expect(sent).not.toHaveBeenCalled();
  await message.fill(long.slice(2));
  await button('Send').click();
  expect(sent).toHaveBeenCalledOnce();
});
