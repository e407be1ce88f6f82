/** Keeps what is on screen out of screenshots, recordings and the list of recent apps, until every hold is released. */
export type PreventScreenshots = () => () => void;
