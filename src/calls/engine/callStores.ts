/*
 * Makes the stores in which the engine shows how calls stand, each of them empty, null or 0 until
 * something is set.
 */
import { createStore } from '@/store';
import type { Calls } from '../CallContext';

/** The parts of `Calls` that are looked at, as against those that do something. */
export type CallStores = Pick<
  Calls,
  | 'state'
  | 'target'
  | 'roster'
  | 'incoming'
  | 'answering'
  | 'preview'
  | 'log'
  | 'last'
  | 'lastTarget'
  | 'notice'
  | 'blocked'
  | 'sessionKey'
>;

/**
 * Each run makes new stores, so several engines can live side by side, as the fake phones do.
 */
export const createCallStores = (): CallStores => ({
  state: createStore(null),
  target: createStore(null),
  roster: createStore([]),
  incoming: createStore(null),
  answering: createStore(null),
  preview: createStore(null),
  log: createStore([]),
  last: createStore(null),
  lastTarget: createStore(null),
  notice: createStore(null),
  blocked: createStore(new Set()),
  sessionKey: createStore(0),
});
