export const CALL_AWAKE_TASK = 'VelmoraCallAwake';

const held = new Set<() => void>();

/** Keeps the scripts running while the native side has a call: a phone stops them once no task is under way. */
export function callAwakeTask(): Promise<void> {
  return new Promise((resolve) => void held.add(resolve));
}

export function releaseCallAwake(): void {
  for (const release of held) release();
  held.clear();
}

export const heldCallAwake = () => held.size;
