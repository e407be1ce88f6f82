/**
 * In a browser a screen's scripts load when it opens. They don't without a network, or once a newer build has replaced
 * them.
 */
export class UnloadedScreen extends Error {}
