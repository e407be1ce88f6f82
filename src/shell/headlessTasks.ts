import { chatActionFromNotification, drawnActionFromNotification } from '@/backend/push/notificationTasks';
import { CALL_AWAKE_TASK, callAwakeTask, declineFromNotification } from '@/backend/push/ringTasks';

/** What the app's native modules start without a screen, by the names they know it by. */
export const headlessTasks = {
  VelmoraDecline: declineFromNotification,
  [CALL_AWAKE_TASK]: callAwakeTask,
  VelmoraChatAction: chatActionFromNotification,
  VelmoraPushAction: drawnActionFromNotification,
};
