import type { Delivery, Tasks } from './tasks.types';

const background = new Map<string, (delivery: Delivery) => Promise<void>>();

/** A page has no life without its window: its tasks run while it is open, in front or not. */
export const tasks: Tasks = {
  defineBackground: (name, run) => void background.set(name, run),
  defineHeadless() {}, // there are no native modules to start one
};

/** Starts a background task as the system would. A name that nobody has defined is passed over, as on a phone. */
export const deliver = async (name: string, delivery: Delivery) => background.get(name)?.(delivery);
