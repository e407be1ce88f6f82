type Navigation = { addListener(event: 'state', listener: () => void): () => void };

/** Answers a function that makes changes of the screen, as from one to another, one after the other. */
export type StepByStep = (navigation: Navigation) => (change: () => void) => void;
