/*
 * Mounts the onboarding parts in a browser and checks what a user sees, can press and gets told by
 * a screen reader. `open` renders a part, waits for a first text and leaves the clean-up in
 * `leave`, which runs after the test. Controlled parts get a small host component that holds their
 * value, so that the page itself shows what the part reported. Where timing matters, a test holds
 * the frames, passes time by hand and must release them in `finally`.
 */
import type {} from '@vitest/browser-playwright';
import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import type { Birthday } from '../birthdays/birthdayRules';
import { holdFrames } from '@/testing/frames';
import { show } from '@/testing/stage';
import { ObField } from './fields';
import { ObBirthdayField } from './ObBirthdayField';
import { ObCodeEntry } from './ObCodeEntry';
import { ObStage } from './ObStage';
import type { ObPhoto } from './photos';
import { PrimaryPill } from './pills';
import { StoryBars } from './StoryBars';

/**
 * Takes down what was shown last. It starts as a no-op, so that the hook can run even when a test
 * fails before it shows something.
 */
let leave = () => {};
afterEach(() => leave());

/**
 * `leave` is set before the wait, so a stage whose text never appears is still taken down.
 */
async function open(what: ReactNode, first: string | RegExp) {
  leave = show(<>{what}</>);
  await expect.element(page.getByText(first).first()).toBeVisible();
}

const none = () => {};

it('refuses presses while a pill works, at full strength, and says that it is busy', async () => {
  const press = vi.fn<() => void>();
  await open(
    <>
      <PrimaryPill label="Signing in…" working arrow onPress={press} />
      <PrimaryPill label="Go" accessibilityLabel="Sign in" disabled onPress={press} />
    </>,
    'Signing in…',
  );
  const working = page.getByRole('button', { name: 'Signing in…' });
  await expect.element(working).toHaveAttribute('aria-busy', 'true');
  await expect.element(working).toHaveStyle({ opacity: '1' });
  const disabled = page.getByRole('button', { name: 'Sign in', exact: true });
  await expect.element(disabled).toHaveStyle({ opacity: '0.5' });
  // The clicks go straight to the elements, because the locator's own click would wait for a
  // button that is enabled.
  for (const pill of [working, disabled]) (pill.element() as HTMLElement).click();
  expect(press).not.toHaveBeenCalled();
});

it('shows a password only while the user asks for it', async () => {
  await open(<ObField label="Password" secure defaultValue="evening-light" />, 'Password');
  // A password input has no textbox role, so the label has to find it while its text is hidden.
  // `exact` keeps the buttons, such as "Show password", out of that match.
  const field = page.getByRole('textbox', { name: 'Password' }).or(page.getByLabelText('Password', { exact: true }));
  await expect.element(field).toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'Show password' }).click();
  await expect.element(field).not.toHaveAttribute('type', 'password');
  await page.getByRole('button', { name: 'Hide password' }).click();
  await expect.element(field).toHaveAttribute('type', 'password');
});

function Code({ onSubmit }: { onSubmit: () => void }) {
  const [code, setCode] = useState('');
  return (
    <>
      <Text>Code {code}</Text>
      <ObCodeEntry value={code} onChange={setCode} onSubmit={onSubmit} cooldown={75} onResend={none} />
    </>
  );
}

// The last case pastes 14 characters. Ten of them fit, "Code: 1234", which leaves four digits. The
// row keeps six boxes for those and grows to seven for seven digits.
it.each([
  ['12-34-56', '123456', 6],
  ['1234567', '1234567', 7],
  ['Code: 12345678', '1234', 6], // the field takes ten characters, whatever they are
])('takes the pasted code "%s" as %s', async (pasted, digits, boxes) => {
  const submit = vi.fn<() => void>();
  await open(<Code onSubmit={submit} />, 'Resend code in 1:15');
  const field = page.getByRole('textbox', { name: 'Code from the email' });
  await expect.element(field).toHaveFocus();
  // The text goes in as one piece to whatever has the focus, which is why the focus is awaited
  // first.
  await cdp().send('Input.insertText', { text: pasted } as never);
  await expect.element(page.getByText(`Code ${digits}`, { exact: true })).toBeVisible();
  const row = page.getByRole('button', { name: `Code from the email, ${digits.length} of 6 digits entered` });
  expect(row.element().firstElementChild?.childElementCount).toBe(boxes);
  expect(submit).not.toHaveBeenCalled();
});

function Story({ start, ...bars }: { start: number; running?: boolean }) {
  const [index, setIndex] = useState(start);
  return (
    <>
      <Text onPress={() => setIndex((index + 1) % 3)}>Next</Text>
      <StoryBars count={3} index={index} durationMs={1000} {...bars} />
    </>
  );
}

/**
 * The filled part of the bars in percent: 110 of 200 pixels give 55. A bar without a child counts
 * as 0.
 */
const filled = () =>
  Array.from(page.getByRole('progressbar').element().children, (bar) =>
    Math.round((100 * (bar.firstElementChild?.clientWidth ?? 0)) / bar.clientWidth),
  );

it('fills the bar of the story that plays, and begins anew with the next and after the last', async () => {
  await open(<Story start={1} running />, 'Next');
  const frames = holdFrames();
  try {
    // Half of a story's 1000 ms pass after the press, so the bar that plays should be near 50
    // percent.
    const next = async () => {
      await page.getByText('Next').click();
      await frames.pass(500);
      return filled();
    };
    const [full, now, empty] = await next();
    expect([full, now]).toEqual([100, 100]);
    expect(empty).toBeGreaterThan(35);
    expect(empty).toBeLessThan(65);
    // From the last story the index wraps, (2 + 1) % 3 = 0, and the two bars after the first must
    // be empty again.
    const again = await next();
    expect(again[0]).toBeGreaterThan(35);
    expect(again[0]).toBeLessThan(65);
    expect(again.slice(1)).toEqual([0, 0]);
  } finally {
    frames.release();
  }
});

it('marks a step that does not play by half a bar', async () => {
  await open(<Story start={1} />, 'Next');
  await expect.element(page.getByRole('progressbar', { name: '2 of 3' })).toBeVisible();
  await expect.poll(filled).toEqual([100, 55, 0]);
});

function Birth({ start }: { start: Birthday | null }) {
  const [value, setValue] = useState(start);
  return (
    <>
      <Text>Is {JSON.stringify(value)}</Text>
      <ObBirthdayField value={value} onChange={setValue} />
    </>
  );
}

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

it('chooses a birthday, and refuses a day that its year does not have', async () => {
  await open(<Birth start={{ month: 1, day: 31, year: 1991 }} />, 'Is {');
  await press('Birthday, optional: 31 January 1991');
  // February allows up to 29 days until the year is looked at, so day 31 becomes 29 and not 28.
  // 1991 isn't a leap year, which blocks Done until the day goes down by one.
  await press('Feb');
  await expect.element(page.getByText('1991 has no 29 February.')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Done' })).toBeDisabled();
  await press('Day, one less');
  await press('Done');
  await expect.element(page.getByText('Is {"month":2,"day":28,"year":1991}')).toBeVisible();
  await press('Birthday, optional: 28 February 1991');
  await press('Delete');
  await expect.element(page.getByText('Is null')).toBeVisible();
  await press('Birthday, optional: not added');
  await expect.element(page.getByRole('heading', { name: '1 January' })).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Delete' })).not.toBeInTheDocument();
});

const photos = () => Array.from(document.querySelectorAll('img'), (img) => /([a-z-]+)\.webp/.exec(img.src)?.[1]);

it('shows a photograph on a dark stage alone, and its halo in a story alone', async () => {
  function Stages() {
    const [photo, setPhoto] = useState<ObPhoto>('curls');
    return (
      <>
        <ObStage photo={photo} mode="story" halo>
          <Text onPress={() => setPhoto('sofa')}>Light</Text>
        </ObStage>
        <ObStage dark photo={photo} halo />
      </>
    );
  }
  await open(<Stages />, 'Light');
  // One name means that the first stage, which isn't dark, shows no photograph, and that the dark
  // one, which isn't a story, adds no person.
  await expect.poll(photos).toEqual(['curls']);
  await page.getByText('Light').click();
  await expect.poll(photos).toEqual(['sofa']);
  // The old stages go first, or their pictures would be counted with the new ones.
  leave();
  leave = show(<ObStage dark mode="story" halo />);
  await expect.poll(() => photos().slice(0, 2)).toEqual(['curls', 'curls-person']);
  await expect.poll(() => new Set(photos()).size).toBe(6); // the others follow
});

it('has its ground at once, and only another photograph comes in', async () => {
  function Stage() {
    const [photo, setPhoto] = useState<ObPhoto>('curls');
    return (
      <ObStage dark photo={photo}>
        <Text onPress={() => setPhoto('sofa')}>Next</Text>
      </ObStage>
    );
  }
  // Reads the opacity of the nearest box around the first picture that sets one inline.
  const strength = () => {
    const [photo] = document.images;
    return Number(getComputedStyle(photo?.closest('[style*="opacity"]') ?? document.body).opacity);
  };
  // Held before the stage mounts, so that no time passes for it: a ground that faded in would
  // still be weak at the first check.
  const frames = holdFrames();
  try {
    await open(<Stage />, 'Next');
    await expect.poll(photos).toEqual(['curls']);
    expect(strength()).toBe(1);
    await page.getByText('Next').click();
    await expect.poll(photos).toEqual(['sofa']);
    expect(strength()).toBeLessThan(0.5);
    await frames.pass(400);
    expect(strength()).toBe(1);
  } finally {
    frames.release();
  }
});
