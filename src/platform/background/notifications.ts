/*
 * Translates between the app's notifications and expo-notifications. What the library reports
 * passes through `notificationOf`, and what the app decides or posts is turned into the library's
 * fields. The library is fetched through `library()` inside each method, so importing this module
 * does not load it; `pushToken` goes past it to the native module. Subscriptions come back as
 * plain release functions.
 */
import type { Notification, NotificationResponse } from 'expo-notifications';
import { config } from '../device/config';
import { findNativeModule } from '../device/nativeModule';
import { library } from './notificationLibrary';
import type { AppNotification, Notifications, Presentation } from './notifications.types';

const notificationOf = ({ request, date }: Notification): AppNotification => ({
  id: request.identifier,
  at: date,
  title: request.content.title,
  body: request.content.body,
  data: request.content.data ?? {},
});
const tapped = ({ notification }: NotificationResponse) => notificationOf(notification);

const hidden: Presentation = { banner: false, list: false, sound: false };

/**
 * The library holds one handler at a time, so each call replaces the decision before it.
 */
function decideBy(decide: (notification: AppNotification) => Presentation) {
  library().setNotificationHandler({
    async handleNotification(notification) {
      const { banner, list, sound } = decide(notificationOf(notification));
      return { shouldShowBanner: banner, shouldShowList: list, shouldPlaySound: sound, shouldSetBadge: false };
    },
  });
}

const releaseOf = (subscription: { remove(): void }) => () => subscription.remove();

type PushTokens = { getDevicePushTokenAsync(): Promise<unknown> };

export const notifications: Notifications = {
  /** The library's own call repeats its first failure for as long as the app runs, so this asks the phone itself. */
  async pushToken() {
    if (!config.hasPushes) return null;
    // A rejection goes to the caller and nothing is remembered, so the next call asks anew.
    // Without the native module the result is undefined, which becomes null below.
    const token = await findNativeModule<PushTokens>('ExpoPushTokenManager')?.getDevicePushTokenAsync();
    return typeof token === 'string' ? token : null;
  },
  // The library types a token's data loosely; what is not a string is dropped before the listener.
  onPushToken: (listener) =>
    releaseOf(library().addPushTokenListener(({ data }) => typeof data === 'string' && listener(data))),
  unregister: () => library().unregisterForNotificationsAsync(),

  async setChannel({ id, name, importance, sound, vibration, vibrates, rings, isPublic }) {
    // Read here and not at the top of the module, for reading these values loads the library.
    const { AndroidImportance, AndroidAudioUsage, AndroidAudioContentType, AndroidNotificationVisibility } = library();
    await library().setNotificationChannelAsync(id, {
      name,
      importance: { default: AndroidImportance.DEFAULT, high: AndroidImportance.HIGH, max: AndroidImportance.MAX }[
        importance
      ],
      sound,
      vibrationPattern: vibration && [...vibration],
      enableVibrate: vibrates,
      audioAttributes: rings
        ? { usage: AndroidAudioUsage.NOTIFICATION_RINGTONE, contentType: AndroidAudioContentType.SONIFICATION }
        : undefined,
      lockscreenVisibility: isPublic ? AndroidNotificationVisibility.PUBLIC : undefined,
    });
  },

  present(decide) {
    decideBy(decide);
    // Release sets a handler that hides everything, in place of leaving the old decision at work.
    return () => decideBy(() => hidden);
  },
  onArrival: (listener) =>
    releaseOf(library().addNotificationReceivedListener((arrived) => listener(notificationOf(arrived)))),
  onTap: (listener) =>
    releaseOf(library().addNotificationResponseReceivedListener((response) => listener(tapped(response)))),
  async lastTap() {
    // Null when no tap is known, and it is passed on as null.
    const response = await library().getLastNotificationResponseAsync();
    return response && tapped(response);
  },

  async post({ id, channel, ...content }) {
    // A trigger with a channel alone has no time to wait for, so the notification goes out at
    // once. Without an `id` the library makes one up.
    await library().scheduleNotificationAsync({ identifier: id, content, trigger: { channelId: channel } });
  },
  shown: async () => (await library().getPresentedNotificationsAsync()).map(notificationOf),
  dismiss: (id) => library().dismissNotificationAsync(id),

  runInBackground: async (task) => void (await library().registerTaskAsync(task)),
};
