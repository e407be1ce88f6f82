/** A screen of the phone's system, as Android's intents name it. */
export type SystemScreen = {
  action: string;
  data?: string;
  /** The app and the screen in it, for screens without an action of their own. */
  packageName?: string;
  className?: string;
  extra?: Record<string, string>;
};

export type SystemScreens = {
  /** Opens this app's page in the system's settings. Nothing happens when there is none. */
  openAppSettings(): void;
  /** Completes when the user comes back. Throws when the phone has no such screen. */
  open(screen: SystemScreen): Promise<void>;
};
