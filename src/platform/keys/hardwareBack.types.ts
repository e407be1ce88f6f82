/**
 * Hears the phone's back button until released. The newest listener is asked first; the first that answers true keeps
 * the press, and when none does, the app goes back as usual.
 */
export type OnHardwareBack = (listener: () => boolean) => () => void;

/** Says how the app goes back when no listener has kept the press, until released. */
export type OnUnkeptBack = (goBack: () => void) => () => void;
