import { countDrawn } from './countDrawn';
import { framesShown } from './frames';

const nothing = () => {};
/** One seed flies after the other, until the last of them lies. */
const MOVE_MS = 12_000;

/** What a long move draws anew, and the frames a second while its stones fly and while the board is at rest. */
export async function measure() {
  const drawnIn = countDrawn();
  const { ayoSowSteps, ayoStart } = await import('@/games/board/ayo/ayo');
  const { AyoBoard3D } = await import('@/games/board/ayo/AyoBoard3D');
  const { ThemeProvider } = await import('@/design/theme/ThemeProvider');
  const { createRoot } = await import('react-dom/client');
  const root = createRoot(document.body.appendChild(document.createElement('div')));

  /** Answers the frames a second. */
  async function show(board: readonly number[], ms: number) {
    const sides = { pits: board.slice(0, 12), stores: board.slice(12, 14) };
    root.render(
      <ThemeProvider>
        <AyoBoard3D {...sides} mySeat={1} width={300} onPitPress={nothing} />
      </ThemeProvider>,
    );
    return framesShown(ms);
  }
  const start = ayoStart();
  const { board, steps } = ayoSowSteps(start, 1, 0);
  let fly = 0;
  const whole = await drawnIn(async () => void (await show(start, 1000)));
  const move = await drawnIn(async () => void (fly = await show(board, MOVE_MS)));
  const rest = await show(board, 2000);
  root.unmount();
  return { move, whole: whole * steps.length, fly, rest };
}
