/*
 * Checks Row in a real browser by measured boxes and by a key press. The layout tests double the
 * font scale in the shared window dimensions, show rows of a fixed width and compare edges. The
 * cleanup takes the row away and sets the scale back, so no test inherits large text.
 */
import { Dimensions, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Row } from './Row';

const look = { box: null, title: { fontSize: 30 } };
/**
 * The tests write into this very object. That announces no change, so the scale has to be set
 * before the row is shown.
 */
const size = Dimensions.get('window');

let leave = () => {};
afterEach(() => {
  leave();
  Object.assign(size, { fontScale: 1 });
});

/**
 * The upper edge of the words, against which the boxes beside or below them are measured.
 */
const topOf = (name: string) => page.getByText(name).element().getBoundingClientRect().top;

it('puts what is wide at its end under the words when the text is large, and never parts the icon from them', async () => {
  Object.assign(size, { fontScale: 2 });
  const icon = <View role="img" aria-label="Face" style={{ width: 40, height: 40 }} />;
  leave = show(
    <View style={{ width: 230 }}>
      <Row look={look} icon={icon} title="Ada" />
      <View style={{ width: 360 }}>
        <Row
          look={look}
          title="Birthday"
          end={<View role="note" aria-label="Date" style={{ width: 180, height: 20 }} />}
        />
      </View>
    </View>,
  );
  await expect.element(page.getByText('Ada')).toBeVisible();
  const boxOf = (what: 'img' | 'note') => page.getByRole(what).element().getBoundingClientRect();
  // An icon on a line of its own above the words would end before they begin. Ending below their
  // top means that both share a line.
  expect(boxOf('img').bottom).toBeGreaterThan(topOf('Ada'));
  // With the title's top at 100, the date must start below 120, which is further down than its
  // mere alignment beside the words should bring it.
  expect(boxOf('note').top).toBeGreaterThan(topOf('Birthday') + 20);
});

it('keeps what stands after a long name within the row when the text is large', async () => {
  Object.assign(size, { fontScale: 2 });
  // Takes 90 of the 230 pixels, which leaves at most 140 for a long name in large letters.
  const mark = <View role="note" aria-label="Feeling" style={{ width: 90, height: 20 }} />;
  leave = show(
    <View role="group" style={{ width: 230 }}>
      <Row look={look} title="Maximiliana" mark={mark} />
    </View>,
  );
  // The first group in document order is the outer View, whatever roles the row has inside.
  const edgeOf = (what: 'group' | 'note') => page.getByRole(what).first().element().getBoundingClientRect().right;
  await expect.element(page.getByRole('note')).toBeVisible();
  expect(edgeOf('note')).toBeLessThanOrEqual(edgeOf('group'));
});

it('opens once by the enter key, also as a link', async () => {
  const open = vi.fn<() => void>();
  leave = show(<Row look={look} accessibilityRole="link" title="Terms" onPress={open} />);
  const link = page.getByRole('link', { name: 'Terms' });
  await expect.element(link).toBeVisible();
  // Focus is given by script, since a click to get there would itself call the handler.
  (link.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  // Fails if the key does nothing, and also if the key and a click that follows from it both call
  // the handler.
  expect(open).toHaveBeenCalledTimes(1);
});
