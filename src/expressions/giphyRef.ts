import { type Fields, fieldsOf, looseNumber } from '@/backend/models/fields';
import { cutText } from '@/cutText';

/** A GIF or sticker of the GIF service, as messages store it. Its sides are those of the small file. */
export type GiphyRef = {
  id: string;
  title: string | null;
  width: number;
  height: number;
  urls: { still: string; small: string; full: string };
};

const TITLE_MAX = 140;
const SIDE_MAX = 4_096;
const URL_MAX = 300;
const MEDIA = /^https:\/\/(media\d?|i)\.giphy\.com\/media\/([\w.-]+\/){1,2}[\w.-]+\.(gif|webp|mp4)$/;

/** The service's ids, also the random one that goes with the searches of a run. */
export const isGiphyId = (value: unknown): value is string =>
  typeof value === 'string' && /^[a-z\d]{1,64}$/i.test(value);

/** A media address of the service without query and fragment; null for every other. */
export function cleanGiphyUrl(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const [address = ''] = value.split(/[#?]/, 1);
  return address.length <= URL_MAX && !address.includes('..') && MEDIA.test(address) ? address : null;
}

function sideOf(value: unknown): number | null {
  const side = looseNumber(value);
  return side !== null && side >= 1 && side <= SIDE_MAX ? Math.round(side) : null;
}

function refOf(
  id: string,
  title: string | null,
  sides: { width?: unknown; height?: unknown },
  urls: { [Size in keyof GiphyRef['urls']]: string | null },
): GiphyRef | null {
  const [width, height] = [sideOf(sides.width), sideOf(sides.height)];
  const { still, small, full } = urls;
  return width && height && still && small && full ? { id, title, width, height, urls: { still, small, full } } : null;
}

/** One result of a search; null when it lacks something that the app needs. */
export function giphyRefOf(item: unknown): GiphyRef | null {
  const { id, title, images } = fieldsOf(item);
  if (!isGiphyId(id)) return null;
  const sizes = fieldsOf(images);
  const firstOf = (...names: string[]) => fieldsOf(names.map((name) => sizes[name]).find(Boolean));
  const moving = ({ webp, url }: Fields) => cleanGiphyUrl(webp) ?? cleanGiphyUrl(url);
  const small = firstOf('fixed_width', 'fixed_height');
  const full = firstOf('downsized_medium', 'downsized', 'original', 'fixed_width', 'fixed_height');
  const still = firstOf('fixed_width_still', 'fixed_height_still', 'original_still');
  const words = typeof title === 'string' ? cutText(title.trim(), TITLE_MAX) : '';
  return refOf(id, words || null, small, { still: cleanGiphyUrl(still.url), small: moving(small), full: moving(full) });
}

/** What a message stores, checked anew: anybody in the room could have written it. */
export function giphyRefFromRow(value: unknown): GiphyRef | null {
  const { id, title, width, height, urls } = fieldsOf(value);
  const { still, small, full } = fieldsOf(urls);
  if (typeof id !== 'string') return null;
  return refOf(
    id,
    typeof title === 'string' ? title : null,
    { width, height },
    {
      still: cleanGiphyUrl(still),
      small: cleanGiphyUrl(small),
      full: cleanGiphyUrl(full),
    },
  );
}
