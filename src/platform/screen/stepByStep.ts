import type { StepByStep } from './stepByStep.types';

/** Changes that are made at once show as one movement. */
export const stepByStep: StepByStep = () => (change) => change();
