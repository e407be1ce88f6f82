/*
 * Draws the grounds and shadows in a real browser and asks for their computed styles. A browser
 * drops a background or shadow it can't read and reports `none`, so a mistake in the CSS text
 * shows up here.
 */
import { View } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { show } from '@/testing/stage';
import { gradient } from './dev2Gradients';
import { garnetPalette } from './dev2Palette';
import { STRIPE_TILE } from './dev2Scales';
import { shadow } from './dev2Shadows';

it('writes grounds and shadows that a view draws', async () => {
  const palette = garnetPalette('ocean');
  const grounds = Object.entries(gradient).map(([name, make]) => ({ name, style: backgroundImage(make(palette)) }));
  const { edge: _, ...everywhere } = shadow; // which white cards alone have
  const shadows = Object.entries(everywhere).map(([name, make]) => ({ name, style: { boxShadow: make(palette) } }));
  const release = show(
    <>
      {[...grounds, ...shadows].map(({ name, style }, i) => (
        <View key={i} testID={name} style={style} />
      ))}
      <View testID="tiled" style={backgroundImage(gradient.stripes(palette), STRIPE_TILE)} />
    </>,
  );
  // This waits until the views are there; the checks below read the page once, without waiting.
  await expect.element(page.getByTestId('tiled')).toHaveStyle({ backgroundSize: '22.6px 22.6px' });
  // A ground and a shadow of the same name share a test id, so one element that draws the part is
  // enough.
  const drawn = (name: string, part: 'backgroundImage' | 'boxShadow') =>
    page
      .getByTestId(name)
      .elements()
      .some((element) => getComputedStyle(element)[part] !== 'none');
  expect(grounds.filter(({ name }) => !drawn(name, 'backgroundImage'))).toEqual([]);
  expect(shadows.filter(({ name }) => !drawn(name, 'boxShadow'))).toEqual([]);
  release();
});
