import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadEngine } from '@/platform/browser/drawingEngine';
import { median } from '../timing';

/** Cards of a few heights, as those of a list are. */
function Cards({ count }: { count: number }) {
  return Array.from({ length: count }, (_, i) => (
    <Glass key={i} radius={20} drop style={{ height: 96 }}>
      <View style={{ flex: 1 }} />
    </Glass>
  ));
}

async function drawOnce(count: number): Promise<number> {
  const frame = document.body.appendChild(document.createElement('div'));
  frame.style.width = '346px';
  const root = createRoot(frame);
  const began = performance.now();
  flushSync(() =>
    root.render(
      <ThemeProvider>
        <Cards count={count} />
      </ThemeProvider>,
    ),
  );
  while (frame.querySelectorAll('canvas').length < count) await new Promise(requestAnimationFrame);
  const drawn = Array.from(frame.querySelectorAll('canvas'), (canvas) => createImageBitmap(canvas, 170, 36, 1, 1));
  await Promise.all(drawn);
  const length = performance.now() - began;
  root.unmount();
  frame.remove();
  return length;
}

/** Milliseconds until thirty cards are drawn, and until a single one is. */
export async function measure() {
  await loadEngine();
  const many: number[] = [];
  const one: number[] = [];
  for (let i = 0; i < 23; i++) {
    many.push(await drawOnce(30));
    one.push(await drawOnce(1));
  }
  return { many: median(many.slice(3)), one: median(one.slice(3)) };
}
