/** A notification that arrived, is shown or was tapped. `data` is what its sender put in, unread. */
export type AppNotification = {
  /** A newer notification can take the id of an older one, and its place. */
  id: string;
  /** When it was sent (ms). */
  at: number;
  title: string | null;
  body: string | null;
  data: Record<string, unknown>;
};

/** A kind of notification that the user can silence in the phone's settings. */
export type Channel = {
  id: string;
  /** As the user reads it. */
  name: string;
  importance: 'default' | 'high' | 'max';
  /** A sound file shipped with the app, or the phone's own sound. */
  sound: 'default' | (string & {});
  /** Milliseconds: pause, vibrate, pause, vibrate and so on. */
  vibration?: readonly number[];
  vibrates?: boolean;
  /** Sounds as loud as the phone's ringtone. */
  rings?: boolean;
  /** Shows its whole text on the lock screen. */
  isPublic?: boolean;
};

/** How a notification that arrives while the app is in front shows up there. */
export type Presentation = {
  /** Over the screen, for a moment. */
  banner: boolean;
  /** Among the phone's notifications. */
  list: boolean;
  sound: boolean;
};

export type Notifications = {
  /** This phone's address at the push service; null when it has none. Throws when the service can't be reached. */
  pushToken(): Promise<string | null>;
  /** Hears of a new address, until released. */
  onPushToken(listener: (token: string) => void): () => void;
  /** Gives the address up: pushes to it no longer arrive. */
  unregister(): Promise<void>;

  /** Makes the channel, or renames it. The user's own changes to it stay. */
  setChannel(channel: Channel): Promise<void>;

  /**
   * Decides how the app's own notifications show while it is in front. Of a push, which carries data alone, a phone shows
   * nothing there. After release every one of them stays hidden, until
   * somebody decides again.
   */
  present(decide: (notification: AppNotification) => Presentation): () => void;
  /** Hears what arrives while the app is in front: pushes, and the app's own notifications. */
  onArrival(listener: (notification: AppNotification) => void): () => void;
  /** Hears which notification the user taps. */
  onTap(listener: (notification: AppNotification) => void): () => void;
  /** The notification tapped last, such as the one that opened the app. */
  lastTap(): Promise<AppNotification | null>;

  /** Posts a notification of the app's own, at once. It takes the place of one with the same `id`. */
  post(notification: {
    id?: string;
    channel: string;
    title: string;
    body: string;
    data: Record<string, unknown>;
  }): Promise<void>;
  /** What the phone shows now. */
  shown(): Promise<AppNotification[]>;
  dismiss(id: string): Promise<void>;

  /**
   * Lets a task, defined with `tasks.defineBackground`, run for every push that arrives while the app is not in front.
   * A phone runs the task for pushes in front, too.
   */
  runInBackground(task: string): Promise<void>;
};
