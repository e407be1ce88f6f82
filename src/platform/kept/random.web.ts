import type { Random } from './random.types';

/** The most that one call to the browser's source may ask for. */
const ONE_CALL = 65_536;

export const randomBytes: Random['randomBytes'] = (count) => {
  const bytes = new Uint8Array(count);
  for (let at = 0; at < count; at += ONE_CALL) crypto.getRandomValues(bytes.subarray(at, at + ONE_CALL));
  return bytes;
};

/** Made by hand, because the browser's own is missing on a page opened over plain http from another machine. */
export const uuid: Random['uuid'] = () => {
  const bytes = randomBytes(16);
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5');
};
