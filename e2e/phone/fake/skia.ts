import { nativeObject } from './nativeObject';
import type { Realm } from './realm';

const FACTORIES = ['AnimatedImage', 'Image', 'Path', 'PathBuilder', 'Picture', 'RuntimeEffect', 'SVG', 'Typeface'];

/** Takes whatever is drawn, and shows none of it. */
const drawing = (): object => nativeObject({}, drawing);

/** The native half of react-native-skia. Scripts and worklets draw with the same. What a test hands in really draws. */
export const createSkia = (real: object, ...realms: Realm[]) => ({
  RNSkiaModule: {
    install() {
      const SkiaApi = nativeObject(
        { ...Object.fromEntries(FACTORIES.map((name) => [name, drawing()])), ...real },
        drawing,
      );
      for (const { global } of realms) Object.assign(global, { SkiaApi, SkiaViewApi: drawing() });
      return true;
    },
  },
});
