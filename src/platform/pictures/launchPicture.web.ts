import type { LaunchPicture } from './launchPicture.types';

/** The page shows it while its scripts are on their way, unless a link opened it. */
const picture = globalThis.document?.querySelector<HTMLElement>('.launching #launch');

function age(): number {
  const [began] = performance.getEntriesByName('launch');
  return picture && began ? performance.now() - began.startTime : 0;
}

export const launchPicture: LaunchPicture = {
  isThere: Boolean(picture),
  age,
  moveTo(view) {
    if (!picture) return;
    picture.style.setProperty('--age', `-${age()}ms`); // its animations begin anew in another place
    (view as unknown as HTMLElement | null)?.append(picture);
  },
  remove: () => picture?.remove(),
};
