/*
 * Renders the text components of both type systems in a browser and checks the styles, heading
 * roles and joined wording that come out. Each test puts what `show` returns into the one shared
 * `release`, which the hook after each test calls, so a test that renders must assign it. Elements
 * are found by their exact words, so the words looked for have to differ within one render.
 */
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { MomentStage } from '@/design/theme/stages';
import { dev2Palette } from '@/design/tokens/dev2Palette';
import { watchInk } from '@/design/tokens/rooms';
import { show } from '@/testing/stage';
import { DText } from './DText';
import { SectionHead, SplitHeadline } from './headings';
import { Text } from './Text';

/**
 * Starts as a no-op, so the hook has something to call even if the first test fails before it
 * renders.
 */
let release = () => {};
afterEach(() => release());

const text = (words: string) => page.getByText(words, { exact: true });

it('sets texts of the second system by style, and lets the caller change each part', async () => {
  release = show(
    <Dev2Scope>
      <DText>plain</DText>
      <DText weight="600" upper tabular italic>
        changed
      </DText>
      <DText s="kicker" upper={false} color="#ff0000" style={{ fontSize: 30 }}>
        quiet
      </DText>
    </Dev2Scope>,
  );
  // The size and line height without an `s`. The second text keeps both, although its weight, case
  // and figures change.
  const body = { fontSize: '14.5px', lineHeight: '22px' };
  await expect.element(text('plain')).toHaveStyle({
    ...body,
    fontFamily: 'Geologica-Regular',
    color: dev2Palette('dark', 'plum').text,
  });
  await expect
    .element(text('changed'))
    .toHaveStyle({ ...body, fontFamily: 'Geologica-SemiBold', textTransform: 'uppercase' });
  // The text was given `italic`, and the font style expected here is still normal.
  await expect.element(text('changed')).toHaveStyle({ fontVariantNumeric: 'tabular-nums', fontStyle: 'normal' });
  // `style` replaces only what it names: the font grows to 30px while the line height stays at
  // 13px.
  await expect
    .element(text('quiet'))
    .toHaveStyle({ textTransform: 'none', color: '#ff0000', fontSize: '30px', lineHeight: '13px' });
});

it('sets classic texts by variant, in the ink of the stage around them', async () => {
  release = show(
    <>
      <MomentStage>
        <Text>plain</Text>
      </MomentStage>
      <Text variant="kicker" weight="700">
        small
      </Text>
      <Text variant="display.1">Title</Text>
      <Text variant="display.1" tabular>
        12:30
      </Text>
      <Text variant="display.1" accessibilityRole="button" onPress={() => {}}>
        Go
      </Text>
    </>,
  );
  // Only this text stands inside the stage, so its colour is checked against the ink of that
  // stage.
  await expect
    .element(text('plain'))
    .toHaveStyle({ fontSize: '14px', lineHeight: '23px', color: watchInk('plum')['text.primary'] });
  await expect.element(text('small')).toHaveStyle({ fontFamily: 'Geologica-Bold', textTransform: 'uppercase' });
  // Three texts share the variant, but one with tabular figures or with a role of its own doesn't
  // count as a heading.
  expect(
    page
      .getByRole('heading')
      .elements()
      .map((heading) => heading.textContent),
  ).toEqual(['Title']);
  await expect.element(page.getByRole('button', { name: 'Go' })).toBeVisible();
});

it('joins the two halves of a headline by one space, none at its beginning, and holds a short end together', async () => {
  release = show(
    <>
      <SplitHeadline lead="Hello" tail="there" />
      <SplitHeadline lead="Hello " tail="you" />
      <SplitHeadline lead="" tail="Alone" size={40} />
      <SplitHeadline lead="You can't" tail="undo this." />
      <SplitHeadline lead="See" tail="how everybody of them is doing." />
      <SectionHead title="People" action="See all" />
    </>,
  );
  await expect.element(page.getByRole('heading', { name: 'People' })).toBeVisible();
  // `elements()` takes what is there at that moment and doesn't retry, so the wait above has to
  // come first.
  const headings = page.getByRole('heading').elements();
  // A lead that ends in a space gets no second one, and an empty lead adds none. The short tail
  // "undo this." is held together by a no-break space, while the long one keeps its ordinary
  // spaces.
  expect(headings.map((heading) => heading.textContent)).toEqual([
    'Hello there',
    'Hello you',
    'Alone',
    "You can't undo\u00A0this.",
    'See how everybody of them is doing.',
    'People',
  ]);
  expect(headings[2]).toHaveStyle({ fontSize: '14.5px' });
  await expect.element(text('Alone')).toHaveStyle({ fontFamily: 'Geologica-SemiBold' });
  await expect.element(page.getByRole('button', { name: 'See all' })).toBeVisible();
});
