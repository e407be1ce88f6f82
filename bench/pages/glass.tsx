/*
 * Measures how long glass cards take from mounting until they can be seen, for thirty at once and
 * for one alone. `measure` loads the drawing engine first and then lets `drawOnce` mount, wait and
 * clean up, by turns for both counts. A card counts as drawn when its canvas is in the page, so
 * the wait ends only if each card brings one.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { View } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadEngine } from '@/platform/browser/drawingEngine';
import { median } from '../timing';

function Cards({ count }: { count: number }) {
  return Array.from({ length: count }, (_, i) => (
    <Glass key={i} radius={20} drop style={{ height: 96 }}>
      <View style={{ flex: 1 }} />
    </Glass>
  ));
}

/** Completes when the browser has painted. */
const nextFrame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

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
  // The canvases may come after the mount that `flushSync` completes, so it looks again after
  // every frame.
  while (frame.querySelectorAll('canvas').length < count) await nextFrame();
  await nextFrame(); // the one that shows them
  const length = performance.now() - began;
  root.unmount();
  frame.remove();
  return length;
}

/** Milliseconds until thirty cards are drawn, and until a single one is. */
export async function measure() {
  // Loading comes before any clock starts, or the first run would carry it.
  await loadEngine();
  const many: number[] = [];
  const one: number[] = [];
  for (let i = 0; i < 23; i++) {
    many.push(await drawOnce(30));
    one.push(await drawOnce(1));
  }
  return { many: median(many.slice(3)), one: median(one.slice(3)) };
}
