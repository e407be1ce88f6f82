/*
 * Renders the notification screens, the time sheet and the save line in fixed states, one per
 * export, to be looked at. The screens get their state from how the backend answers: with a row,
 * with an error, or not at all. The sheet and the line take theirs as props.
 */
import type { ReactNode } from 'react';
import { SignedIn } from '@/testing/signedIn';
import { LookPage } from '@/testing/lookPage';
import { NotificationsScreen } from './NotificationsScreen';
import { QuietHoursScreen } from './QuietHoursScreen';
import { SaveLine } from './SaveLine';
import { TimeRangeSheet } from './TimeRangeSheet';

const nothing = () => {};
/**
 * Keyed by column, as the backend would send it. Columns left out fall back to the defaults in
 * prefsOf. 1320 to 420 is 22:00 to 07:00, so the range crosses midnight.
 */
const stored = { quiet_on: true, quiet_start: 1320, quiet_end: 420, quiet_days: [1, 2, 3, 4, 7], lit_nearby: true };
/**
 * Row is a function so that each request can return, throw or hang.
 */
const told = (screen: ReactNode, row: () => unknown) => (
  <SignedIn answers={{ notification_prefs: row }}>{screen}</SignedIn>
);
const fails = () => {
  throw new TypeError('Failed to fetch');
};
/**
 * Its promise never settles, which holds a screen in its loading state.
 */
const never = () => new Promise(nothing);

export const Notifications = () => told(<NotificationsScreen />, () => [stored]);
export const NotificationsLoading = () => told(<NotificationsScreen />, never);
NotificationsLoading.shortNames = /^Quiet hours$/; // there are no times yet
export const NotificationsFailed = () => told(<NotificationsScreen />, fails);

export const QuietHours = () => told(<QuietHoursScreen />, () => [stored]);
/**
 * Switched off and without days, so both notes show at once.
 */
export const QuietHoursOff = () => told(<QuietHoursScreen />, () => [{ ...stored, quiet_on: false, quiet_days: [] }]);
export const QuietHoursLoading = () => told(<QuietHoursScreen />, never);

export const Times = () => <TimeRangeSheet start={1380} end={390} onSave={nothing} onClose={nothing} />;
/**
 * Equal times: the warning shows and the save button is disabled.
 */
export const SameTimes = () => <TimeRangeSheet start={420} end={420} onSave={nothing} onClose={nothing} />;

/**
 * The three states below each other, so that a difference in height would show.
 */
export const Saving = () => (
  <LookPage>
    {(['saving', 'saved', 'failed'] as const).map((state) => (
      <SaveLine key={state} state={state} loadFailed={false} onRetry={nothing} onReload={nothing} />
    ))}
  </LookPage>
);
