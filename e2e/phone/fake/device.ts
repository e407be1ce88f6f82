import type { Database } from './sqlite';

type Notice = {
  title: string | null;
  body: string | null;
  data: Record<string, unknown>;
  channel: string;
  at: number;
};

export type Device = ReturnType<typeof createDevice>;

/** What outlives the app on a phone. */
export function createDevice() {
  const permissions = new Map<string, string>();
  const permission = (name: string) => permissions.get(name) ?? 'undetermined';
  return {
    secrets: new Map<string, string>(),
    databases: new Map<string, Database>(),
    /** The app's tasks that run for a push. */
    pushTasks: new Set<string>(),
    /** What stands among its notifications, by the place of each. */
    notices: new Map<string, Notice>(),
    /** How it rings and vibrates for a call, while the app lets it. */
    ring: null as { seconds: number; vibration: number[] | null } | null,
    /** The app's own native modules, by name. A test puts in what it needs; an app without them is a normal one. */
    ownModules: {} as Record<string, Record<string, (...args: never[]) => unknown>>,
    isOnline: true,
    /** Every video on it, which a screen recorder has made. */
    video: { width: 1080, height: 2412, duration: 1 },
    /** How far its clock has been put ahead, in milliseconds. Timers don't notice. */
    ahead: 0,
    /** The link that has started the app. The phone goes on naming it when the app restarts. */
    openedBy: null as string | null,
    /** What the notification holds that was tapped last, of which the phone goes on telling likewise. */
    tapped: null as Record<string, string> | null,
    /** When it was sent. */
    tappedAt: 1,
    /** The app's newer scripts: whether this build looks for them, whether there are any, and what was done about it. */
    updates: { isEnabled: false, isThere: false, checks: 0, restarts: 0 },
    /**
     * During a call: the tracks that record or film, where the sound goes, whether a Bluetooth headset is there, and
     * whether others hear its owner when the app is behind another.
     */
    call: { tracks: new Set<string>(), sound: null as string | null, hasHeadset: false, isKept: false },
    permission,
    /** What its owner has refused for good. */
    refused: new Set<string>(),
    /** They allow whatever else the app asks for. */
    ask(name: string) {
      permissions.set(name, this.refused.has(name) ? 'never_ask_again' : 'granted');
      return permission(name);
    },
  };
}
