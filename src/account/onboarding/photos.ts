import curls from '../../../assets/images/welcome/curls.webp';
import curlsPerson from '../../../assets/images/welcome/curls-person.webp';
import rooftop from '../../../assets/images/welcome/rooftop.webp';
import rooftopPerson from '../../../assets/images/welcome/rooftop-person.webp';
import sofa from '../../../assets/images/welcome/sofa.webp';
import sofaPerson from '../../../assets/images/welcome/sofa-person.webp';

/** What the stage stands on. `tools/photographs.ts` paints them. */
export const OB_PHOTOS = { curls, rooftop, sofa };

export type ObPhoto = keyof typeof OB_PHOTOS;

/** The width of every shot as a share of its height. */
export const SHOT_ASPECT = 0.75;

/**
 * Of each photograph: the person alone, where the mark floats, and where the person's phone is. Places are fractions of
 * the shot, `x` and `size` of its width, `y` of its height.
 */
export const HALO_SHOTS = {
  curls: { person: curlsPerson, mark: { x: 0.514, y: 0.254, size: 0.417 }, phone: { x: 0.286, y: 0.781 } },
  rooftop: { person: rooftopPerson, mark: { x: 0.456, y: 0.22, size: 0.391 }, phone: { x: 0.547, y: 0.703 } },
  sofa: { person: sofaPerson, mark: { x: 0.508, y: 0.181, size: 0.352 }, phone: { x: 0.612, y: 0.566 } },
};

export type HaloShot = (typeof HALO_SHOTS)[ObPhoto];
