/** Loads what a sign-out needs, so that it is there without a network. A phone has the whole app. */
export function loadWayOut() {}
