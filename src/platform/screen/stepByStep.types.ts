type Navigation = { addListener(event: 'state', listener: () => void): () => void };

/** Answers what takes the changes that lead from one place in the app to another, and makes them in this order. */
export type StepByStep = (navigation: Navigation) => (change: () => void) => void;
