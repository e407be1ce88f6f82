/** Keeps the screen on until every hold is released. */
export type KeepAwake = () => () => void;
