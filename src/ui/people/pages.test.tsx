/*
 * Checks the larger parts of the people kit in a real browser: the way back, scrolling under a
 * foot, what is left out when there is nothing to show, spoken names, and text that must fit. Most
 * tests draw through `draw` and clean up through `release`; the one about the way back mounts real
 * routes instead. The QR tests draw nothing on the stage and work on the outline alone. Several
 * results settle only after layout, so those are polled rather than read once.
 */
import { Stack, router } from 'expo-router';
import type { ReactElement } from 'react';
import { Dimensions, Text, View } from 'react-native';
import jsQR from 'jsqr';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadFaces } from '@/design/type/loadFaces';
import { show, showRoutes } from '@/testing/stage';
import { qrOutline } from '../parts/QrCode';
import { GroupCard } from './cards';
import { CircleCard } from './CircleCard';
import { Face, FaceStack } from './Face';
import { InviteBanner } from './InviteBanner';
import { PeoplePage } from './PeoplePage';
import { Row } from './Row';
import { CodeText, Headline, Said, SectionTitle } from './texts';

/**
 * Replaced at each drawing, and harmless if a test never draws.
 */
let release = () => {};
afterEach(() => release());

const draw = (what: ReactElement) => (release = show(what));

it('shows a way back where there is one, or where the screen has its own', async () => {
  const own = vi.fn<() => void>();
  const Layout = () => (
    <ThemeProvider>
      <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
    </ThemeProvider>
  );
  // A page without `onBack` depends on the router's history, so real routes are needed to tell a
  // first page from a later one.
  release = showRoutes({
    './_layout.tsx': Layout,
    './index.tsx': () => <PeoplePage title="Circles" />,
    './next.tsx': () => <PeoplePage title="Members" />,
    './last.tsx': () => <PeoplePage title="Scan" onBack={own} />,
  });
  // A locator looks the button up anew at each use, so this one serves for all the pages that
  // follow.
  const back = page.getByRole('button', { name: 'Back' });
  await expect.element(page.getByRole('heading', { name: 'Circles' })).toBeVisible();
  // Nothing lies behind the first page and it has no handler of its own, so there must be no
  // button.
  expect(back.query()).toBeNull();
  router.push('/next');
  await expect.element(page.getByRole('heading', { name: 'Members' })).toBeVisible();
  await back.click();
  await expect.element(page.getByRole('heading', { name: 'Circles' })).toBeVisible();
  router.push('/last');
  await expect.element(page.getByRole('heading', { name: 'Scan' })).toBeVisible();
  await back.click();
  // The last page has history as well, so this shows that its own handler is called.
  expect(own).toHaveBeenCalledOnce();
});

// The foot is 300 high, far more than a usual one, so a fixed space below the content wouldn't do.
// The `false` between the blocks checks that an absent child does no harm.
it('lets the last block scroll clear of a foot that lies over it, however high the foot is', async () => {
  draw(
    <PeoplePage fade foot={<Text style={{ height: 300 }}>foot</Text>}>
      <Text style={{ height: 2000 }}>much</Text>
      {false}
      <Text>the last</Text>
    </PeoplePage>,
  );
  const last = page.getByText('the last');
  await expect.element(last).toBeInTheDocument();
  const edges = () => [last, page.getByText('foot')].map((text) => text.element().getBoundingClientRect());
  await expect
    .poll(() => {
      // The test needn't know which element scrolls: the browser stops 9999 at the end of the
      // content, and elements that can't scroll stay at 0. It is repeated at each poll because the
      // space for the foot may come only after it was measured.
      for (const element of document.querySelectorAll('*')) element.scrollTop = 9999;
      const [block, foot] = edges();
      // The distance from the bottom of the last block to the top of the foot; below zero the foot
      // would still cover it.
      return block && foot && foot.top - block.bottom;
    })
    .toBeGreaterThanOrEqual(0);
});

it('draws rows and lines for what is there, and nothing for what is not', async () => {
  draw(
    <>
      <GroupCard status>
        <Text>one</Text>
        {false}
        {''}
        {0}
        <Text>two</Text>
      </GroupCard>
      <Said>{''}</Said>
      <Said error>Refused</Said>
      <SectionTitle title="Members" count={0} />
      <Headline lead="" tail="circles." />
      <Headline lead="Join a" tail="circle." />
      <FaceStack people={[]} size={34} overlap={8} />
    </>,
  );
  await expect.element(page.getByRole('alert')).toHaveTextContent('Refused');
  // Expects the row to be the direct parent of the text, so an extra wrapper in the card would
  // break this reading.
  const line = (words: string) => {
    const row = page.getByText(words, { exact: true }).element().parentElement;
    return row && getComputedStyle(row).borderBottomWidth;
  };
  // A line belongs between rows and not after the last. The `false`, empty text and 0 in between
  // must not count as rows.
  expect([line('one'), line('two')]).toEqual(['1px', '0px']);
  expect(document.querySelectorAll('[aria-live]')).toHaveLength(0);
  const headings = page.getByRole('heading').elements();
  // "circles." must come without a leading space when the lead is empty, while "Join a circle."
  // needs the one between its halves.
  expect(headings.map(({ textContent }) => textContent)).toEqual(['Members', 'circles.', 'Join a circle.']);
  // Covers both the 0 among the card's children and the section's count of 0.
  expect(page.getByText('0', { exact: true }).query()).toBeNull();
});

it('names people and circles as one thing each', async () => {
  // Five people for a stack that shows three unless told otherwise, so its spoken name must stop
  // after Cleo.
  const people = ['Ada', 'Ben', 'Cleo', 'Dan', 'Eve'].map((name) => ({ id: name, name }));
  draw(
    <>
      <CircleCard index={4} name="Family" line="5 people" faces={<FaceStack people={people} size={34} overlap={8} />} />
      <InviteBanner count={2} words="Invitations waiting for your answer" onPress={() => {}} />
      <Face size={40} name="  élodie" />
      <Face size={40} name="👩‍👩‍👧 us" />
      <Face size={40} name=" " />
    </>,
  );
  await expect.element(page.getByRole('button', { name: 'Family, 5 people', exact: true })).toBeVisible();
  await expect.element(page.getByRole('img', { name: 'Ada, Ben, Cleo', exact: true })).toBeVisible();
  await expect.element(page.getByRole('button', { name: '2 invitations waiting for your answer' })).toBeVisible();
  // Leading spaces are skipped and the letter is raised, so "  élodie" gives "É". The family emoji
  // is several code points joined together and must not be split, and a blank name gives "?".
  for (const initial of ['É', '👩‍👩‍👧', '?']) await expect.element(page.getByText(initial, { exact: true })).toBeVisible();
});

it('keeps the arrow at the end of a card without faces', async () => {
  draw(<CircleCard index={0} name="Family" faces={<FaceStack people={[]} size={34} overlap={8} />} />);
  const card = page.getByRole('button', { name: 'Family' });
  await expect.element(card).toBeVisible();
  const arrow = card.element().querySelector('svg');
  // The arrow ends 19 pixels inside the card even though an empty stack takes no room; zero digits
  // allow a difference of less than half a pixel.
  expect(arrow?.getBoundingClientRect().right).toBeCloseTo(card.element().getBoundingClientRect().right - 19, 0);
});

it.each(['https://velmora.test/j/AB12CD', 'Grüße 🌻', 'x'.repeat(900)])(
  'draws a code that a scanner reads as "%s"',
  (value) => {
    // Draws the outline as a picture and lets a separate reader decode it, so the test holds
    // whatever way the path is built.
    const { d, side } = qrOutline(value);
    const canvas = document.createElement('canvas');
    // Four pixels for each module, with four modules of white on every side that scanners need to
    // find the code. With a side of 25 that makes (25 + 8) * 4 = 132 pixels.
    canvas.width = canvas.height = (side + 8) * 4;
    const drawing = canvas.getContext('2d');
    if (!drawing) throw new Error('No canvas');
    drawing.fillStyle = 'white';
    drawing.fillRect(0, 0, canvas.width, canvas.height);
    drawing.scale(4, 4);
    // Comes after the scaling, so the shift counts in modules: 4 of them are 16 pixels.
    drawing.translate(4, 4);
    drawing.fillStyle = 'black';
    drawing.fill(new Path2D(d));
    const { data } = drawing.getImageData(0, 0, canvas.width, canvas.height);
    expect(jsQR(data, canvas.width, canvas.height)?.data).toBe(value);
  },
);

// 5000 letters are more than the largest QR code holds, and half of a surrogate pair isn't valid
// text. Both must give an empty path instead of throwing.
it('draws no code for what none can hold', () => {
  expect(qrOutline('x'.repeat(5000)).d).toBe('');
  expect(qrOutline('\ud83c').d).toBe('');
});

it('shows the whole of a code, however long it is and however narrow its place gets', async () => {
  const codes = ['AB12', 'WWWWWWWW', 'WWWWWWWWWWWW'];
  const onError = vi.fn<(event: ErrorEvent) => void>(); // so a browser tells of an observer that causes what it observes
  addEventListener('error', onError);
  // Widths depend on the typeface, so the fonts have to be there before anything is measured.
  await loadFaces();
  draw(
    <View testID="room" style={{ width: 130 }}>
      {codes.map((text) => (
        <View key={text}>
          <CodeText code={text} label={text} />
        </View>
      ))}
    </View>,
  );
  const line = (text: string) => page.getByText(text, { exact: true }).element();
  const height = (text: string) => line(text).getBoundingClientRect().height;
  await expect.element(page.getByText('AB12')).toBeVisible();
  for (const width of [130, 100, 80]) {
    // Changes the element directly and not through React, so the text has to notice the new width
    // by itself.
    (page.getByTestId('room').element() as HTMLElement).style.width = `${width}px`;
    // Text that is wider than its box has a larger `scrollWidth`. The list names the codes that
    // still overflow, so a failure tells which ones.
    await expect.poll(() => codes.filter((text) => line(text).scrollWidth > line(text).clientWidth)).toEqual([]);
  }
  // At the narrowest width the short code must still be larger than the long one, so each shrinks
  // by its own need.
  expect(height('AB12')).toBeGreaterThan(height('WWWWWWWW'));
  removeEventListener('error', onError);
  expect(onError).not.toHaveBeenCalled();
});

it('puts the buttons of a row below its name when the text is large', async ({ onTestFinished }) => {
  // The test writes into the object that `Dimensions` hands out, so the row meets the changed
  // values when it is drawn. The copy is put back even if the test fails, or later tests would run
  // with large text.
  const size = Dimensions.get('window');
  const before = { ...size };
  onTestFinished(() => void Object.assign(size, before));
  for (const fontScale of [1, 1.5]) {
    Object.assign(size, { width: 390, fontScale });
    draw(<Row title="Maximiliana" buttons={<Text>Ask to chat</Text>} />);
    await expect.element(page.getByText('Ask to chat')).toBeVisible();
    const [name, button] = ['Maximiliana', 'Ask to chat'].map((words) =>
      page.getByText(words).element().getBoundingClientRect(),
    );
    // At normal size the button must not start below the name; at 1.5 it must.
    expect((button?.top ?? 0) > (name?.bottom ?? 0)).toBe(fontScale > 1);
    // Clears the stage before the next round, as two rows would make the texts ambiguous. The hook
    // calls `release` once more after the last round, so it has to bear a second call.
    release();
  }
});
