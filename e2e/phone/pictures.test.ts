/*
 * Two tests of the app's picture and video code, run without a screen on a fake phone. Each opens
 * the app and takes a module from its `platform` object. The first swaps the native picture
 * modules for small fakes and hands the app a real CanvasKit engine, so real pixels are read back
 * from what was written. The second changes the size of the device's video before each
 * compression. The phone is ended once the app's part is done.
 */
import type { CanvasKit, Image, Surface } from 'canvaskit-wasm';
import loadCanvasKit from 'canvaskit-wasm/bin/full/canvaskit.js';
import { expect, it } from 'vitest';
import { createDevice } from './fake/device';
import { loadNativeSide, openApp, type Phone } from './fake/phone';
import { SharedObject } from './fake/sharedObject';

const CONFIG = { extra: { supabaseUrl: 'https://velmora.example', supabaseAnonKey: 'a' } };
/**
 * The types are borrowed from the source by a cast that nothing checks at run time, so a module
 * missing from `platform` shows up only as undefined when a test uses it.
 */
const doors = ({ global }: Phone) =>
  (global as unknown as { platform: Record<string, never> }).platform as unknown as {
    images: typeof import('@/platform/pictures/images');
    videoFiles: typeof import('@/platform/pictures/videoFiles');
  };

/** What the app draws a picture with, over a real engine. Every file holds `picture`. */
function drawing(kit: CanvasKit, picture: Uint8Array) {
  // Images and surfaces are wrapped because `drawImage` has to get the engine's own image back out
  // of the wrapper, and a null from the engine is passed on as null.
  const imageOf = (image: Image | null) =>
    image && {
      image,
      width: () => image.width(),
      height: () => image.height(),
      encodeToBytes: (format: number, quality: number) =>
        image.encodeToBytes(format === 3 ? kit.ImageFormat.JPEG : kit.ImageFormat.PNG, quality),
    };
  const surfaceOf = (surface: Surface | null) =>
    surface && {
      getCanvas: () => ({
        drawColor: (colour: Float32Array) => surface.getCanvas().drawColor(colour),
        drawImage: (drawn: { image: Image }, x: number, y: number) => surface.getCanvas().drawImage(drawn.image, x, y),
      }),
      flush: () => surface.flush(),
      makeImageSnapshot: () => imageOf(surface.makeImageSnapshot()),
    };
  return {
    Color: (name: string) => kit.parseColorString(name, { white: kit.WHITE }),
    Data: { fromURI: async () => picture },
    Image: { MakeImageFromEncoded: (bytes: Uint8Array) => imageOf(kit.MakeImageFromEncoded(bytes)) },
    Surface: { Make: (width: number, height: number) => surfaceOf(kit.MakeSurface(width, height)) },
  };
}

it('puts white under a picture with a clear ground before it becomes a JPEG', async () => {
  const kit = await loadCanvasKit({ locateFile: (file: string) => `node_modules/canvaskit-wasm/bin/full/${file}` });
  // Nothing is drawn on this surface, so its 8 × 8 pixels stay transparent, and the default
  // encoding, PNG, keeps them so.
  const clear = kit.MakeSurface(8, 8)?.makeImageSnapshot().encodeToBytes();
  if (!clear) throw new Error('The engine draws nothing.');
  const written = new Map<string, Uint8Array>();
  class Saved extends SharedObject {
    saveAsync = ({ format }: { format: string }) => ({ uri: `file:///cache/made.${format}`, width: 8, height: 8 });
  }
  class Context extends SharedObject {
    renderAsync = () => new Saved();
  }
  class FileSystemFile extends SharedObject {
    exists = true;
    parentDirectory = { create() {} };
    constructor(readonly uri: string) {
      super();
    }
    write(bytes: Uint8Array) {
      // Kept by address, so that the test can look up the bytes under the address that `edit`
      // returns.
      written.set(this.uri, bytes);
    }
  }
  const answers = {
    ExpoImage: { loadAsync: () => new SharedObject() },
    ExpoImageManipulator: { Image: Saved, Context, manipulate: () => new Context() },
    FileSystem: { FileSystemFile },
  };
  const phone = openApp(await loadNativeSide(), CONFIG, { hasScreen: false, answers, skia: drawing(kit, clear) });
  const made = await doors(phone).images.images.edit('file:///data/sticker.png', [], { type: 'jpeg', quality: 0.8 });
  phone.end();
  expect(made.uri).toBe('file:///cache/made.jpg');
  // If nothing was written there, the array is empty and the next expectation fails.
  const bytes = Uint8Array.from(written.get(made.uri) ?? []);
  expect([...bytes.subarray(0, 2)]).toEqual([0xff, 0xd8]); // how a JPEG begins
  const info = {
    width: 1,
    height: 1,
    colorType: kit.ColorType.RGBA_8888,
    alphaType: kit.AlphaType.Unpremul,
    colorSpace: kit.ColorSpace.SRGB,
  };
  // One pixel from the middle, as red, green, blue and alpha. JPEG stores no alpha, so white here
  // has to come from a ground drawn under the picture.
  expect([...(kit.MakeImageFromEncoded(bytes)?.readPixels(4, 4, info) ?? [])]).toEqual([255, 255, 255, 255]);
});

it('asks for a size that encoders take, whatever the size of a video', async () => {
  const device = createDevice();
  const phone = openApp(await loadNativeSide(), CONFIG, { device, hasScreen: false });
  const { videoFiles } = doors(phone).videoFiles;
  // With its long side brought to 1280, 1080 × 2412 becomes about 573.1 × 1280, which rounds to an
  // odd width. 573 and 853 are odd from the start, and 1920 × 1080 gives an even 1280 × 720.
  for (const [width, height] of [
    [1080, 2412],
    [573, 1280],
    [1920, 1080],
    [853, 480],
  ]) {
    Object.assign(device.video, { width, height });
    const video = videoFiles.compress('file:///data/a.mp4', { bitRate: 9, longSide: 1280 });
    // Awaited within the loop, so that the next size does not replace this one while it is still
    // in use. The message names the size that failed.
    await expect(video, `${width} × ${height}`).resolves.toBe('file:///data/a.mp4');
  }
  phone.end();
});
