import { type ComponentType, lazy } from 'react';
import { network } from '@/platform/network';
import { UnloadedScreen } from '../unloadedScreen';

const AGAIN_MS = 5_000;

type Load<Props> = () => Promise<{ default: ComponentType<Props> }>;

// React never asks again for what once failed to load: it would be missing for as long as the page lives.

/** `lazy` for a part with something in its place while it loads. That stays until there is a network. */
export const lazyPart = <Props>(load: Load<Props>) =>
  lazy(async () => {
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
export const lazyScreen = <Props>(load: Load<Props>) =>
  lazy(() => load().catch((cause: unknown) => Promise.reject(unloaded(cause))));

const unloaded = (cause: unknown) => new UnloadedScreen('A part of this screen could not be loaded', { cause });
