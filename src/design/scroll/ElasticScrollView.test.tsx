import type {} from '@vitest/browser-playwright';
import { type ReactNode, useState } from 'react';
import { Modal, Pressable, ScrollView, Text, TextInput, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { preferMotion } from '@/testing/motion';
import { show } from '@/testing/stage';
import { ElasticScrollView } from './ElasticScrollView';
import { FormScroll } from './FormScroll';
import { rubberBand } from './rubberBand';

let release = () => {};
afterEach(() => release());

/** The test's page stands scaled in a larger one, which is what the browser's own input knows. */
const scaled = (y: number) => (y * (window.frameElement?.getBoundingClientRect().height ?? innerHeight)) / innerHeight;
const X = 60;
/** How far a drag goes in a frame. The first step only begins it. */
const STEP = 25;
const aFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

type Drag = { from: number; to: number };

async function drag(step: (y: number) => Promise<unknown>, { from, to }: Drag) {
  for (let y = from; y !== to;) {
    y += Math.sign(to - y) * Math.min(STEP, Math.abs(to - y));
    await step(y);
    await aFrame();
  }
}

const mouse = {
  send: (type: string, y: number, more = {}) =>
    cdp().send('Input.dispatchMouseEvent', {
      type,
      x: X,
      y: scaled(y),
      button: 'left',
      buttons: 1,
      clickCount: 1,
      ...more,
    } as never),
  async pull(way: Drag) {
    await mouse.send('mousePressed', way.from);
    await mouse.move(way);
  },
  move: (way: Drag) => drag((y) => mouse.send('mouseMoved', y), way),
  letGo: (y: number) => mouse.send('mouseReleased', y, { buttons: 0 }),
  wheel: (y: number, deltaY: number) => mouse.send('mouseWheel', y, { button: 'none', buttons: 1, deltaX: 0, deltaY }),
};

const finger = {
  send: (type: string, ...touchPoints: { x: number; y: number }[]) =>
    cdp().send('Input.dispatchTouchEvent', { type, touchPoints } as never),
  async pull(way: Drag) {
    await finger.send('touchStart', { x: X, y: scaled(way.from) });
    await drag((y) => finger.send('touchMove', { x: X, y: scaled(y) }), way);
  },
  letGo: () => finger.send('touchEnd'),
};

const rows = (count: number, name = 'Row') =>
  Array.from({ length: count }, (_, i) => (
    <View key={i} style={{ height: 60 }}>
      <Text>{`${name} ${i}`}</Text>
    </View>
  ));

const row = (name: string) => page.getByText(name, { exact: true });
const top = (name: string) => row(name).element().getBoundingClientRect().top;
const says = (words: string) => expect.element(page.getByText(words)).toBeInTheDocument();

async function open(what: ReactNode, first = 'Row 0') {
  release = show(<>{what}</>);
  await expect.element(row(first)).toBeVisible();
  await aFrame();
  await aFrame(); // measured
}

it('stretches past its top, and refreshes when it is let go far enough', async () => {
  const refresh = vi.fn<() => void>();
  await open(<ElasticScrollView onRefresh={refresh}>{rows(40)}</ElasticScrollView>);
  await says('Pull to refresh');

  await mouse.pull({ from: 100, to: 230 });
  expect(top('Row 0')).toBeCloseTo(rubberBand(130 - STEP, innerHeight), 0);
  await says('Pull to refresh');
  await mouse.letGo(230);
  await expect.poll(() => top('Row 0')).toBe(0);
  expect(refresh).not.toHaveBeenCalled();

  await mouse.pull({ from: 100, to: 300 });
  await says('Release to refresh');
  await mouse.move({ from: 300, to: 200 });
  await says('Pull to refresh');
  await mouse.move({ from: 200, to: 300 });
  await says('Release to refresh');
  const start = performance.now();
  await mouse.letGo(300);
  await says('Refreshing');
  await expect.poll(() => top('Row 0')).toBeCloseTo(52, 0);
  await says('Pull to refresh');
  expect(performance.now() - start).toBeGreaterThan(590);
  await expect.poll(() => top('Row 0')).toBe(0);
  expect(refresh).toHaveBeenCalledOnce();
});

it('stretches past its bottom, and refreshes nothing there', async () => {
  const refresh = vi.fn<() => void>();
  await open(<ElasticScrollView onRefresh={refresh}>{rows(3)}</ElasticScrollView>);
  await mouse.pull({ from: 600, to: 200 });
  expect(top('Row 0')).toBeCloseTo(rubberBand(STEP - 400, innerHeight), 0);
  await mouse.letGo(200);
  await expect.poll(() => top('Row 0')).toBe(0);
  expect(refresh).not.toHaveBeenCalled();
});

it('ends a refresh that fails', async () => {
  const fails = vi.fn<() => Promise<void>>(() => Promise.reject(new Error('offline')));
  await open(<ElasticScrollView onRefresh={fails}>{rows(40)}</ElasticScrollView>);
  await mouse.pull({ from: 100, to: 300 });
  await mouse.letGo(300);
  await says('Refreshing');
  await says('Pull to refresh');
  await expect.poll(() => top('Row 0')).toBe(0);
  expect(fails).toHaveBeenCalledOnce();
});

it('stays usable while a refresh never ends', async () => {
  const never = vi.fn<() => Promise<void>>(() => new Promise(() => {}));
  await open(<ElasticScrollView onRefresh={never}>{rows(40)}</ElasticScrollView>);
  await mouse.pull({ from: 100, to: 300 });
  await mouse.letGo(300);
  await expect.poll(() => top('Row 0')).toBeCloseTo(52, 0);
  await mouse.pull({ from: 100, to: 300 });
  expect(top('Row 0')).toBeGreaterThan(100);
  await mouse.letGo(300);
  await expect.poll(() => top('Row 0')).toBeCloseTo(52, 0);
  await mouse.wheel(300, 300);
  await expect.poll(() => top('Row 10')).toBeCloseTo(600 - 300 + 52, 0);
  await mouse.pull({ from: 100, to: 200 });
  expect(top('Row 10')).toBeCloseTo(600 - 300 + 52, 0);
  await mouse.letGo(200);
  expect(never).toHaveBeenCalledOnce();
});

it('scrolls as the browser does under a finger, and stretches from where the list ends', async () => {
  const refresh = vi.fn<() => void>();
  await open(<ElasticScrollView onRefresh={refresh}>{rows(40)}</ElasticScrollView>);
  await mouse.wheel(300, 100);
  await expect.poll(() => top('Row 5')).toBeCloseTo(200, 0);
  await finger.pull({ from: 200, to: 260 });
  expect(top('Row 0')).toBeLessThan(0);
  await finger.letGo();
  await finger.pull({ from: 100, to: 500 });
  expect(top('Row 0')).toBeGreaterThan(72);
  await says('Release to refresh');
  await finger.letGo();
  await says('Refreshing');
  expect(refresh).toHaveBeenCalledOnce();
});

it('gives way to the wheel', async () => {
  const refresh = vi.fn<() => void>();
  await open(<ElasticScrollView onRefresh={refresh}>{rows(40)}</ElasticScrollView>);
  await mouse.pull({ from: 100, to: 300 });
  await says('Release to refresh');
  await mouse.wheel(300, 240);
  await aFrame();
  await mouse.move({ from: 300, to: 340 });
  await expect.poll(() => top('Row 5')).toBeCloseTo(300 - 240, 0);
  await mouse.letGo(340);
  await says('Pull to refresh');
  expect(refresh).not.toHaveBeenCalled();
});

it('keeps its place when rows come in below while it is pulled', async () => {
  let add = () => {};
  function Growing() {
    const [count, setCount] = useState(20);
    add = () => setCount(40);
    return <ElasticScrollView>{rows(count)}</ElasticScrollView>;
  }
  await open(<Growing />);
  await mouse.wheel(300, 5000);
  const rest = innerHeight - 60;
  await expect.poll(() => top('Row 19')).toBeCloseTo(rest, 0);
  await mouse.pull({ from: 600, to: 500 });
  add();
  await expect.element(row('Row 39')).toBeInTheDocument();
  await mouse.move({ from: 500, to: 400 });
  expect(top('Row 19')).toBeCloseTo(rest + rubberBand(STEP - 200, innerHeight), 0);
  await mouse.letGo(400);
  await expect.poll(() => top('Row 19')).toBeCloseTo(rest, 0);
});

it('leaves a pull to the innermost list', async () => {
  await open(
    <ElasticScrollView>
      <Text>Above</Text>
      <ElasticScrollView style={{ height: 300 }}>{rows(20)}</ElasticScrollView>
      <ScrollView style={{ height: 300 }}>{rows(20, 'Plain')}</ScrollView>
    </ElasticScrollView>,
  );
  const rest = top('Row 0');
  for (const hand of [mouse, finger]) {
    await hand.pull({ from: 100, to: 250 });
    expect(top('Row 0')).toBeGreaterThan(rest + 20);
    expect(top('Above')).toBe(0);
    await hand.letGo(250);
    await expect.poll(() => top('Row 0')).toBe(rest);
  }
  await finger.pull({ from: 500, to: 400 });
  await finger.letGo();
  await finger.pull({ from: 400, to: 450 });
  expect(top('Above')).toBe(0);
  await finger.letGo();
});

it('is not pulled by a finger in a window above it', async () => {
  await open(
    <ElasticScrollView>
      {rows(20)}
      <Modal transparent>
        <Text>Above</Text>
      </Modal>
    </ElasticScrollView>,
  );
  await expect.element(row('Above')).toBeVisible();
  await finger.pull({ from: 100, to: 300 });
  expect(top('Row 0')).toBe(0);
  await finger.letGo();
});

it('goes back also when what the finger touched has gone meanwhile', async () => {
  let load = () => {};
  function Loading() {
    const [isLoaded, setLoaded] = useState(false);
    load = () => setLoaded(true);
    return <ElasticScrollView>{isLoaded ? <Text key="loaded">Loaded</Text> : rows(20)}</ElasticScrollView>;
  }
  await open(<Loading />);
  await finger.pull({ from: 100, to: 300 });
  load();
  await expect.element(row('Loaded')).toBeInTheDocument();
  expect(top('Loaded')).toBeGreaterThan(50);
  await finger.letGo();
  await expect.poll(() => top('Loaded')).toBe(0);
});

it('presses nothing that it was pulled by, and leaves the mouse to texts that it selects', async () => {
  const press = vi.fn<() => void>();
  await open(
    <FormScroll>
      <Pressable onPress={press} style={{ height: 400 }}>
        <Text>Press</Text>
      </Pressable>
      <TextInput multiline defaultValue="Some words" style={{ height: 200 }} />
    </FormScroll>,
    'Press',
  );
  await mouse.pull({ from: 100, to: 200 });
  expect(top('Press')).toBeGreaterThan(20);
  await mouse.letGo(200);
  await expect.poll(() => top('Press')).toBe(0);
  expect(press).not.toHaveBeenCalled();
  await mouse.pull({ from: 100, to: 100 });
  await mouse.letGo(100);
  expect(press).toHaveBeenCalledOnce();
  await mouse.pull({ from: 420, to: 580 });
  expect(top('Press')).toBe(0);
  await mouse.letGo(580);
});

it('leaves a drag to what follows the finger itself', async () => {
  const Board = () => (
    <GestureDetector gesture={Gesture.Pan().minDistance(0)}>
      <View style={{ height: 300 }}>
        <Text>Board</Text>
      </View>
    </GestureDetector>
  );
  await open(
    <FormScroll>
      <Board />
      {rows(1)}
    </FormScroll>,
  );
  for (const hand of [mouse, finger]) {
    await hand.pull({ from: 100, to: 250 });
    expect(top('Board')).toBe(0);
    await hand.letGo(250);
    await hand.pull({ from: 320, to: 450 });
    expect(top('Board')).toBeGreaterThan(20);
    await hand.letGo(450);
    await expect.poll(() => top('Board')).toBe(0);
  }
});

it('neither stretches nor refreshes under reduced motion', async () => {
  await preferMotion('reduce');
  await open(<ElasticScrollView onRefresh={() => {}}>{rows(40)}</ElasticScrollView>);
  for (const hand of [mouse, finger]) {
    await hand.pull({ from: 100, to: 400 });
    expect(top('Row 0')).toBe(0);
    await hand.letGo(400);
  }
  await preferMotion('no-preference');
  await aFrame();
  await mouse.pull({ from: 100, to: 400 });
  await says('Release to refresh');
  await mouse.letGo(400);
});

it('hides what scrolls under the status bar, if there is one', async () => {
  const insets = { top: 30, left: 0, right: 0, bottom: 0 };
  await open(
    <SafeAreaInsetsContext value={insets}>
      <ElasticScrollView shield>{rows(40)}</ElasticScrollView>
    </SafeAreaInsetsContext>,
  );
  const isCovered = () =>
    [...document.querySelectorAll('[aria-hidden=true]')].some(
      (view) => view.getBoundingClientRect().height === 30 && getComputedStyle(view).opacity === '1',
    );
  expect(isCovered()).toBe(false);
  await mouse.wheel(300, 100);
  await expect.poll(isCovered).toBe(true);
});

it('gives its reference to whoever asks, also when it lies on its side', async () => {
  const views = [{ current: null }, { current: null }, { current: null }] as { current: ScrollView | null }[];
  await open(
    <>
      <ElasticScrollView ref={views[0]}>{rows(40)}</ElasticScrollView>
      <FormScroll ref={views[1]}>{rows(40, 'Field')}</FormScroll>
      <ElasticScrollView horizontal ref={views[2]} onRefresh={() => {}}>
        {rows(3, 'Column')}
      </ElasticScrollView>
    </>,
  );
  for (const { current } of views) expect(current).toHaveProperty('scrollTo');
  views[0]?.current?.scrollTo({ y: 60, animated: false });
  await expect.poll(() => top('Row 1')).toBe(0);
  expect(page.getByText('Pull to refresh').query()).toBeNull();
});
