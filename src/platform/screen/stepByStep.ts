import type { StepByStep } from './stepByStep.types';

/** On a phone, changes that are made at once show as one movement. */
export const stepByStep: StepByStep = () => (change) => change();
