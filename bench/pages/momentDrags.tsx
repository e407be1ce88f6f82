import { countDrawn } from './countDrawn';

const MOVES = 20;
/** In dp. On the bar that is half a second of the video, as much as a step by key. */
const STEP = 6;
const wait = (ms: number) => new Promise<void>((done) => setTimeout(done, ms));

function labelled(label: string): HTMLElement {
  const all = [...document.querySelectorAll<HTMLElement>('[aria-label]')];
  const found = all.find(({ ariaLabel }) => ariaLabel?.startsWith(label));
  if (!found) throw new Error(`There is no "${label}"`);
  return found;
}

/** How many components are drawn again while a finger drags what lies on a moment, and how many clocks would be. */
export async function measure() {
  const drawnIn = countDrawn();
  const { MomentStage } = await import('@/design/theme/stages');
  const { film, MediaStage, photo } = await import('@/moments/compose/composer.fake');
  const { TrimBar } = await import('@/moments/edit/TrimBar');
  const { show } = await import('@/testing/stage');

  /** Up and to the left. Touching and letting go may draw what they like. */
  async function drag(label: string): Promise<number> {
    const dragged = labelled(label);
    const { x, y, width, height } = dragged.getBoundingClientRect();
    async function point(type: string, moves: number) {
      const [clientX, clientY] = [x + width / 2 - moves * STEP, y + height / 2 - moves * STEP];
      const touch = { pointerId: 1, pointerType: 'mouse', isPrimary: true, button: 0, buttons: 1, bubbles: true };
      dragged.dispatchEvent(new PointerEvent(type, { ...touch, clientX, clientY }));
      await wait(30);
    }
    await point('pointerdown', 0);
    for (let move = 1; move <= 3; move++) await point('pointermove', move);
    const drawn = await drawnIn(async () => {
      for (let move = 1; move <= MOVES; move++) await point('pointermove', 3 + move);
    });
    if (dragged.getBoundingClientRect().x > x - (MOVES * STEP) / 2) throw new Error(`"${label}" did not follow`);
    await point('pointerup', 3 + MOVES);
    return drawn;
  }

  let ours = 0;
  const lengthMs = ((window.innerWidth - 96) / STEP) * 500;
  const stages = {
    'Trim end': <MediaStage kind="video" set={({ fromCamera }) => fromCamera({ ...film, durationMs: lengthMs })} />,
    'Caption:': (
      <MediaStage
        kind="photo"
        set={({ fromCamera, write }) => {
          fromCamera({ kind: 'photo', photo });
          write('Look');
        }}
      />
    ),
    'Crop corner, bottom right': (
      <MediaStage
        kind="photo"
        set={({ fromCamera, open }) => {
          fromCamera({ kind: 'photo', photo });
          open('crop');
        }}
      />
    ),
  };
  for (const [label, stage] of Object.entries(stages)) {
    const release = show(stage);
    await wait(1_500);
    ours += await drag(label);
    release();
  }

  // Nobody takes the steps over, so only the clocks follow them.
  const range = { startMs: 0, endMs: lengthMs };
  const release = show(
    <MomentStage>
      <TrimBar lengthMs={lengthMs} range={range} onChange={() => {}} />
    </MomentStage>,
  );
  await wait(1_500);
  const clocks = await drawnIn(async () => {
    for (let move = 0; move < MOVES; move++) {
      labelled('Trim end').dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft', bubbles: true }));
      await wait(30);
    }
  });
  release();
  return { ours, clocks };
}
