/** A browser unpacks a picture whole, four bytes a pixel, whatever its file weighs: a small one can stop the page. */
const MOST_PIXELS = 50_000_000;

/** Whether pictures may be drawn, by their addresses. */
const weighed = new Map<string, boolean>();

/** True once an address is known to hold a picture that a page can bear. */
export const isLight = (url: string): boolean => weighed.get(url) ?? false;

/** Reads a picture's size outside of the page, where nothing is unpacked. One that can't be read counts as light. */
export function weigh(url: string): Promise<boolean> {
  const known = weighed.get(url);
  if (known !== undefined) return Promise.resolve(known);
  return new Promise((answer) => {
    const picture = new Image();
    picture.onload = () => {
      const isLight = picture.naturalWidth * picture.naturalHeight <= MOST_PIXELS;
      weighed.set(url, isLight);
      answer(isLight);
    };
    picture.onerror = () => answer(true);
    picture.src = url;
  });
}
