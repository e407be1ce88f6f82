import { useEffect, useState } from 'react';
import { createStore, useStore } from '@/store';
import { type ButtonEvent, type ButtonState, answer, canSend, feedback, nextButtonState } from './motionTokens';

/** Runs a button's action, and holds what the button shows of it. */
export function createButtonRun() {
  const state = createStore<ButtonState>('idle');
  let isShown = false;
  let settling: ReturnType<typeof setTimeout>;

  const step = (event: ButtonEvent) => state.set(nextButtonState(state.get(), event));

  /** An action fails when it throws or answers false. What to tell the user about it is its own business. */
  async function run(action: () => unknown) {
    if (!canSend(state.get())) return;
    clearTimeout(settling);
    step('press');
    const isDone = await succeeds(action);
    if (!isShown) return;
    step(isDone ? 'resolve' : 'reject');
    settling = setTimeout(() => step('settle'), isDone ? answer.doneHold : feedback.shake.duration);
  }

  function start() {
    isShown = true;
    return () => {
      isShown = false;
      clearTimeout(settling);
    };
  }

  return { state, run, start };
}

async function succeeds(action: () => unknown) {
  try {
    return (await action()) !== false;
  } catch {
    return false;
  }
}

export function useButtonRun() {
  const [{ state, run, start }] = useState(createButtonRun);
  useEffect(start, [start]);
  return { state: useStore(state), run };
}
