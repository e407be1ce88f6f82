/*
 * Shows glass, rims, prism edges and moving grounds in a browser and checks what is drawn while
 * the drawing engine is loading, ready or absent, while motion is reduced, and when pieces are
 * hidden, scrolled or too many. A drawn picture is a canvas element, so several tests count these,
 * and they poll because drawing follows a render later. The engine state, the motion preference
 * and the mounted tree are shared between tests; a test stores its unmount function in `leave`,
 * and the hook after each test unmounts the tree and resets the other two.
 */
import type {} from '@vitest/browser-playwright';
import { router } from 'expo-router';
import { type ReactNode, useEffect } from 'react';
import { ScrollView, TextInput, View } from 'react-native';
import { type Mock, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { engine, loadEngine } from '@/platform/browser/drawingEngine';
import { createStore, useStore } from '@/store';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { energyTime } from './energy';
import { EnergyRim } from './EnergyRim';
import { Glass } from './Glass';
import { lobbyGround } from './groundColours';
import { MovingGround } from './MovingGround';
import { LiquidRing, PrismEdge } from './PrismShapes';
import { useLoopTime } from '@/design/motion/useLoopTime';

/** Every context of the pictures that stand still. */
const contexts = vi.spyOn(OffscreenCanvas.prototype, 'getContext') as Mock;

// The tests switch the engine state by hand, which shows a real picture only if the engine itself
// has loaded before.
beforeAll(loadEngine);

/**
 * Holds the unmount function of the last tree shown. It begins as a no-op, so the hook below can
 * call it even if a test fails before showing anything.
 */
let leave = () => {};
// The tree goes first, so that setting the engine and the motion back does not redraw what the
// test has left behind.
afterEach(async () => {
  leave();
  engine.set('ready');
  await preferMotion('no-preference');
});

/**
 * Read afresh at each call and in document order, which lets a test take a ground's canvas as the
 * first and the glass on it as the next.
 */
const canvases = () => Array.from(document.querySelectorAll('canvas'));

const Ground = ({ children }: { children: ReactNode }) => (
  <MovingGround colours={lobbyGround(useDev2())}>{children}</MovingGround>
);

const Field = () => (
  <Glass radius={20} style={{ height: 80 }}>
    <TextInput accessibilityLabel="Name" />
  </Glass>
);

// The last entry of a case is the number of canvases with a working shader: one for the skin of
// glass on a page, two where the ground draws itself and the pane draws over it.
it.each([
  ['a page', <Field key="" />, 1],
  [
    'a moving ground',
    <Ground key="">
      <Field />
    </Ground>,
    2,
  ],
])('keeps text and focus of a field on glass over %s, whether the shader comes or not', async (_place, what, drawn) => {
  engine.set('loading');
  leave = show(what);
  const field = page.getByLabelText('Name');
  await field.fill('Ada');
  const before = field.element();
  for (const state of ['ready', 'absent'] as const) {
    engine.set(state);
    await expect.poll(() => canvases().length).toBe(state === 'ready' ? drawn : 0);
    expect(field.element()).toBe(before);
    expect(document.activeElement).toBe(before);
    expect(before).toHaveValue('Ada');
  }
});

/**
 * The computed background of each div on the page. Flat glass is recognised by its plain body
 * colour among them.
 */
const bodies = () => Array.from(document.querySelectorAll('div')).map((box) => getComputedStyle(box).backgroundColor);

it('has its light and edge while the engine loads, and is flat without one, or without a drawing context', async () => {
  const glass = (height: number) => (
    <Dev2Scope>
      <Glass style={{ height }} />
    </Dev2Scope>
  );
  engine.set('loading');
  leave = show(glass(79));
  const lights = () => Array.from(document.querySelectorAll('div')).map((box) => getComputedStyle(box).backgroundImage);
  await expect.poll(lights).toContainEqual(expect.stringContaining('gradient'));
  await new Promise((done) => setTimeout(done, 200)); // by then its size is known too
  // The skin needs both a size and an engine that is no longer loading. With the size known, only
  // the loading state can still hold the gradient here.
  expect(lights()).toContainEqual(expect.stringContaining('gradient'));
  leave();
  engine.set('absent');
  leave = show(glass(80));
  await expect.poll(bodies).toContain('rgba(23, 18, 23, 0.4)');
  leave();
  engine.set('ready');
  leave = show(glass(81));
  await expect.poll(() => canvases().length).toBe(1);
  leave();
  // Two steps take drawing away while the engine still says it is ready: contexts already handed
  // out are lost, and from then on `getContext` answers null. Either alone would leave a context
  // to draw with.
  for (const { value } of contexts.mock.results) value?.getExtension('WEBGL_lose_context')?.loseContext();
  contexts.mockReturnValue(null);
  leave = show(glass(82));
  await expect.poll(bodies).toContain('rgba(23, 18, 23, 0.4)');
  expect(canvases()).toEqual([]);
  // The spy sits on the prototype, so tests that follow would get null for their contexts as well
  // if it stayed.
  contexts.mockRestore();
});

// Only the glass 40 high may draw. The one without width never gets past the size check of its
// skin, and 0, NaN and -5 all fail a test of the form `size > 0`, which is why the shapes ask that
// and not `size <= 0`: NaN would slip through the latter.
it('draws glass of any size, and no rim around nothing', async () => {
  leave = show(
    <View>
      <Glass radius={Number.NaN} style={{ width: 0 }} />
      <Glass radius={999} style={{ height: 40 }} />
      {[0, Number.NaN, -5].map((size) => (
        <View key={size}>
          <EnergyRim size={size} color="#E8B8E5" core="#7A3B78" />
          <LiquidRing size={size} />
          <PrismEdge radius={4} width={size} height={20} />
        </View>
      ))}
    </View>,
  );
  await expect.poll(() => canvases().length).toBe(1);
  // Index 3 is the alpha of one pixel, from 0 to 255. A radius of 999 on glass 40 high must still
  // leave its middle filled.
  const middle = canvases()[0]?.getContext('2d')?.getImageData(100, 20, 1, 1).data[3];
  expect(middle).toBeGreaterThan(100);
});

// Fourteen rims and one outside the screen make fifteen, of which twelve are drawn. Hiding the
// screen leaves the one outside, which must now have a place even if it had none before. Shown
// again with five, the screen adds up to 5 + 1 = 6.
it('moves twelve pictures at a time, and hands on the places of those that go or are hidden', async () => {
  const rims = createStore(14);
  const display = createStore<'flex' | 'none'>('flex');
  const Rim = () => <EnergyRim size={20} color="#E8B8E5" core="#7A3B78" />;
  const Screen = () => {
    const count = useStore(rims);
    return (
      <View style={{ display: useStore(display) }}>
        {Array.from({ length: count }, (_, i) => (
          <Rim key={i} />
        ))}
      </View>
    );
  };
  leave = show(
    <View>
      <Screen />
      <Rim />
    </View>,
  );
  await expect.poll(() => canvases().length).toBe(12);
  display.set('none'); // as a screen below another one
  await expect.poll(() => canvases().length).toBe(1);
  display.set('flex');
  rims.set(5);
  await expect.poll(() => canvases().length).toBe(6);
});

// The fourteen rims have taken all twelve places before the ground mounts. It must be drawn
// nevertheless, which makes thirteen.
it('draws the ground of a page also when all that lies on it was quicker', async () => {
  const hasGround = createStore(false);
  const Late = () =>
    useStore(hasGround) && (
      <View style={{ position: 'absolute', inset: 0 }}>
        <Ground>{null}</Ground>
      </View>
    );
  leave = show(
    <View style={{ height: window.innerHeight }}>
      {Array.from({ length: 14 }, (_, i) => (
        <EnergyRim key={i} size={20} color="#E8B8E5" core="#7A3B78" />
      ))}
      <Late />
    </View>,
  );
  await expect.poll(() => canvases().length).toBe(12);
  hasGround.set(true);
  await expect.poll(() => canvases().length).toBe(13);
});

// Forty panes of 150 make 6000 of content, and 6000 - 5156 = 844, so the last place is the end of
// the list for a view of that height. At each place the points near the top, middle and bottom
// must lie on a drawn pane.
it('moves the glass in sight, wherever its list has scrolled to', async () => {
  leave = show(
    <Ground>
      <ScrollView testID="list">
        {Array.from({ length: 40 }, (_, i) => (
          <Glass key={i} radius={20} style={{ height: 150 }} />
        ))}
      </ScrollView>
    </Ground>,
  );
  const list = page.getByTestId('list');
  await expect.element(list).toBeInTheDocument();
  for (const place of [0, 3000, 5156]) {
    list.element().scrollTop = place;
    await expect.poll(() => canvases().length).toBeLessThan(10); // beyond twelve all others would have one that stands still
    await expect
      .poll(() =>
        [1, 400, 840].filter((y) =>
          canvases().some((canvas) => {
            // The height of 150 tells a pane from the canvas of the ground, which would otherwise
            // cover all three points by itself.
            const box = canvas.getBoundingClientRect();
            return box.height === 150 && box.top <= y && box.bottom >= y;
          }),
        ),
      )
      .toHaveLength(3);
  }
});

it('stops its clocks while another screen covers it', async () => {
  let read = () => 0;
  const Clock = () => {
    const time = useLoopTime({ tick: energyTime, still: 1 });
    // `void` keeps the effect from returning the getter, which React would take for a cleanup and
    // call.
    useEffect(() => void (read = time.get), [time]);
    return <View />;
  };
  // Whether the clock moved within a tenth of a second.
  const passed = async () => {
    const before = read();
    await new Promise((done) => setTimeout(done, 100));
    return read() !== before;
  };
  leave = show(<Clock />);
  // The clock must be seen running first, or one that never started would pass the next check.
  await expect.poll(passed).toBe(true);
  router.push('/elsewhere' as '/');
  await expect.poll(passed).toBe(false);
  router.back();
  await expect.poll(passed).toBe(true);
});

it('measures nothing while nothing moves on the page, whether the ground does or not', async () => {
  const measured = vi.spyOn(Element.prototype, 'getBoundingClientRect');
  leave = show(
    <Ground>
      <Glass radius={20} style={{ height: 80 }} />
    </Ground>,
  );
  await expect.poll(() => canvases().length).toBe(2);
  // Clears the count before each wait, so that measuring during the first layout does not matter.
  // The poll ends once a whole tenth of a second goes by without a call.
  const inAMoment = async () => {
    measured.mockClear();
    await new Promise((done) => setTimeout(done, 100));
    return measured.mock.calls.length;
  };
  await expect.poll(inAMoment).toBe(0);
  await preferMotion('reduce');
  await expect.poll(inAMoment).toBe(0);
  measured.mockRestore();
});

it('stands still under reduced motion but for scrolling, and moves as soon as it may', async () => {
  await preferMotion('reduce');
  leave = show(
    <Ground>
      <ScrollView testID="list">
        <Glass radius={20} style={{ height: 80, marginTop: 300 }} />
        <View style={{ height: 1000 }} />
      </ScrollView>
    </Ground>,
  );
  await expect.poll(() => canvases().length).toBe(2);
  const rest = () => new Promise((done) => setTimeout(done, 400));
  // Canvas 1 is the pane, after the ground's canvas 0. The wait lets a change be drawn before the
  // screenshot, and unsaved screenshots come back as strings that `toBe` can compare.
  const picture = async () => {
    await rest();
    return page.elementLocator(canvases()[1] ?? document.body).screenshot({ save: false });
  };
  const first = await picture();
  expect(await picture()).toBe(first);
  // Brings the pane from 300 to 50 below the top of the ground, so it has another part of the
  // ground behind it and must look different, though the time stands still.
  page.getByTestId('list').element().scrollTop = 250;
  const further = await picture();
  expect(further).not.toBe(first);
  expect(await picture()).toBe(further);
  await preferMotion('no-preference');
  expect(await picture()).not.toBe(further);
});
