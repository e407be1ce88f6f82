import { dialogs } from '../screen/dialogs.web';
import type { SystemScreens } from './systemScreens.types';

const OF_PAGE = {
  title: 'Settings for this page',
  message: 'Your browser keeps them behind the icon to the left of the address.',
};
const OF_PHONE = {
  title: 'A setting of the phone',
  message: 'In the app for Android this opens a screen of the phone. A browser has no such screen.',
};

/** A page can't open the settings of a browser or a system, so it says where to find them. */
export const systemScreens: SystemScreens = {
  openAppSettings: () => void dialogs.tell(OF_PAGE),
  open: ({ action }) => dialogs.tell(action === 'android.settings.APP_NOTIFICATION_SETTINGS' ? OF_PAGE : OF_PHONE),
};
