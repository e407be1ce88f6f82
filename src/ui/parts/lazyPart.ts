import { type ComponentType, lazy } from 'react';
import { network } from '@/platform/device/network';
import { UnloadedScreen } from '../unloadedScreen';

const AGAIN_MS = 5_000;

type Module<Props> = { default: ComponentType<Props> };
type Load<Props> = () => Promise<Module<Props>>;
/** What has been loaded before. React would keep what stands in its place for 300 ms. */
type Loaded<Props> = () => Module<Props> | undefined;

// React never asks again for what once failed to load: it would be missing for as long as the page lives.

/** `lazy` for a part with something in its place while it loads. That stays until there is a network. */
export const lazyPart = <Props>(load: Load<Props>, loaded?: Loaded<Props>) =>
  unlessLoaded(loaded, async () => {
    for (;;) {
      try {
        return await load();
      } catch (cause) {
        if ((await network.isConnected().catch(() => null)) !== false) throw unloaded(cause);
        await new Promise((resolve) => setTimeout(resolve, AGAIN_MS));
      }
    }
  });

/** `lazy` for a whole screen. One that can't be loaded says so. */
export const lazyScreen = <Props>(load: Load<Props>, loaded?: Loaded<Props>) =>
  unlessLoaded(loaded, () => load().catch((cause: unknown) => Promise.reject(unloaded(cause))));

const unlessLoaded = <Props>(loaded: Loaded<Props> | undefined, load: Load<Props>) =>
  lazy(() => {
    const module = loaded?.();
    return module ? atOnce(module) : load();
  });

/** React goes on without a pause when it is answered while it asks. */
// oxlint-disable-next-line unicorn/no-thenable -- it has to be
const atOnce = <T>(value: T) => ({ then: (tell: (value: T) => void) => tell(value) }) as Promise<T>;

const unloaded = (cause: unknown) => new UnloadedScreen('A part of this screen could not be loaded', { cause });
