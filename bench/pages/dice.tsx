import { createRoot } from 'react-dom/client';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DiceStage } from '@/games/kit/pieces/DiceStage';
import { DIE_THROW_MS } from '@/games/kit/pieces/dieFrames';
import { median } from '../timing';
import { framesShown } from './frames';

/** Frames a second with two dice in the air, and with the same two at rest. */
export async function measure() {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const air: number[] = [];
  const rest: number[] = [];
  for (let roll = 0; roll < 6; roll++) {
    root.render(
      <ThemeProvider>
        <DiceStage faces={[3, 5]} rollKey={`${roll}`} landed={false} caption="Sam rolls." />
      </ThemeProvider>,
    );
    air.push(await framesShown(DIE_THROW_MS));
    await new Promise((done) => setTimeout(done, 1000)); // the second die lands, and their sum rolls in
    rest.push(await framesShown(DIE_THROW_MS));
  }
  root.unmount();
  return { air: median(air.slice(1)), rest: median(rest.slice(1)) };
}
