import type { NotificationPrefs } from '@/settings/notifications/notificationPrefs';

type QuietHours = Pick<NotificationPrefs, 'quietOn' | 'quietStart' | 'quietEnd' | 'quietDays'>;

/** Whether the user wants quiet at that time. A night belongs to the day on which it begins. */
export function inQuietHours({ quietOn, quietStart, quietEnd, quietDays }: QuietHours, at: Date): boolean {
  if (!quietOn || quietStart === quietEnd) return false;
  const minute = at.getHours() * 60 + at.getMinutes();
  const today = at.getDay() || 7;
  if (quietStart < quietEnd) return quietDays.includes(today) && minute >= quietStart && minute < quietEnd;
  if (minute >= quietStart) return quietDays.includes(today);
  return minute < quietEnd && quietDays.includes(today === 1 ? 7 : today - 1);
}
