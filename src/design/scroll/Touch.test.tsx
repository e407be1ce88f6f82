/*
 * Drags a finger over a refreshable list with raw touch input and prints the pointer, touch and
 * scroll events in the order they arrive, with the top of one row noted after each move. The
 * printed log is the result.
 */
import type {} from '@vitest/browser-playwright';
import { Text, View } from 'react-native';
import { it } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { ElasticScrollView } from './ElasticScrollView';

it('x', async () => {
  const release = show(
    <ElasticScrollView onRefresh={() => {}} testID="list">
      {Array.from({ length: 30 }, (_, i) => (
        <View key={i} style={{ height: 60 }}>
          <Text>Row {i}</Text>
        </View>
      ))}
    </ElasticScrollView>,
  );
  await page.getByText('Row 3').click();
  const log: string[] = [];
  // Listens in the capture phase, as a scroll event from an inner element doesn't bubble up to the
  // window. A cancelable touchmove at 150 is logged as `touchmove150c`.
  for (const t of ['pointerdown', 'pointermove', 'pointercancel', 'pointerup', 'touchstart', 'touchmove', 'touchend', 'touchcancel', 'scroll'])
    addEventListener(t, (e) => log.push(`${t}${e instanceof TouchEvent ? Math.round(e.touches[0]?.clientY ?? 0) + (e.cancelable ? 'c' : '') : e instanceof PointerEvent ? Math.round(e.clientY) : (e.target as Element).scrollTop}`), true);
  const touch = (type: string, y?: number) =>
    cdp().send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 100, y }] } as never);
  // Moves in steps of 10, so each leg must be a multiple of 10 long, or the inner loop never meets
  // its target.
  const swipe = async (from: number, ...to: number[]) => {
    log.length = 0;
    await touch('touchStart', from);
    for (const t of to) {
      const step = Math.sign(t - from) * 10;
      for (; from !== t; from += step) { await touch('touchMove', from + step); log.push(`[${Math.round(page.getByText('Row 3', {exact:true}).element().getBoundingClientRect().top)}]`); await new Promise((r) => setTimeout(r, 16)); }
    }
    await touch('touchEnd');
    await new Promise((r) => setTimeout(r, 300));
    console.log(log.join(' '));
  };
  // 15 moves down to 250, then 20 up to 50, without lifting the finger.
  await swipe(100, 250, 50);
  await swipe(300, 100, 400);
  release();
});
