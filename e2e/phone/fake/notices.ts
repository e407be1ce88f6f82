import type { Device } from './device';
import type { Answers } from './expo';

type Emit = (module: string, event: string, body: unknown) => void;
type Content = { title: string | null; body: string | null; data: Record<string, unknown> };
type Behaviour = { shouldShowBanner: boolean; shouldShowList: boolean };

/** For so long the phone takes an app to be in front that has just gone behind another. */
const LAG_MS = 700;

/**
 * The phone's notifications, as the library shows them: by itself while the app is behind another, and in front only what the
 * app has posted, if it says so.
 */
export function createNotices({ notices }: Device, isStarted: boolean, emit: Emit) {
  let isInFront = isStarted;
  let leftAt = -Infinity;
  const seemsInFront = () => isInFront || performance.now() - leftAt < LAG_MS;
  const asked = new Map<string, () => void>();

  const show = (id: string, channel: string, content: Content) =>
    void notices.set(id, { ...content, channel, at: Date.now() });
  const described = (identifier: string, content: object, date = Date.now()) => ({
    date,
    request: { identifier, content, trigger: null },
  });

  const modules: Answers = {
    ExpoNotificationPresenter: {
      getPresentedNotificationsAsync: () =>
        Array.from(notices, ([id, { at, title, body, data }]) => described(id, { title, body, data }, at)),
      dismissNotificationAsync: (id: string) => void notices.delete(id),
    },
    ExpoNotificationScheduler: {
      scheduleNotificationAsync(id: string, content: Content, { channelId }: { channelId: string }) {
        if (!seemsInFront()) return show(id, channelId, content);
        const notification = described(id, content);
        asked.set(id, () => show(id, channelId, content));
        emit('ExpoNotificationsEmitter', 'onDidReceiveNotification', notification);
        emit('ExpoNotificationsHandlerModule', 'onHandleNotification', { id, notification });
      },
    },
    ExpoNotificationsHandlerModule: {
      handleNotificationAsync(id: string, { shouldShowBanner, shouldShowList }: Behaviour) {
        if (shouldShowBanner || shouldShowList) asked.get(id)?.();
        asked.delete(id);
      },
    },
  };

  return {
    modules,
    turnTo(state: string) {
      if (isInFront && state !== 'active') leftAt = performance.now();
      isInFront = state === 'active';
    },
    /** A push that is data alone. */
    receive(data: Record<string, string>) {
      const { tag = 'push', title = null, message = null, channelId = '' } = data;
      const content = { title, body: message, data };
      if (seemsInFront()) emit('ExpoNotificationsEmitter', 'onDidReceiveNotification', described(tag, content));
      else if (title || message) show(tag, channelId, content);
    },
  };
}
