import type { Page } from 'playwright';

declare global {
  var shownNotifications: Set<Notification>;
  var toldNotifications: string[];
}

/**
 * The notifications of a phone, which stand outside the app's windows: a test can't find them there. A browser without
 * windows of its own has nowhere to show any, so what it would say of them is said here.
 */
export async function keepNotifications(page: Page) {
  await page.context().addInitScript(() => {
    globalThis.shownNotifications = new Set();
    globalThis.toldNotifications = [];
    globalThis.Notification = class extends Notification {
      static override readonly permission = 'granted';

      constructor(title: string, options?: NotificationOptions) {
        super(title, options);
        for (const older of shownNotifications) if (older.tag && older.tag === this.tag) older.close();
        shownNotifications.add(this);
        toldNotifications.push(this.body);
        this.addEventListener('close', () => shownNotifications.delete(this));
      }

      override close() {
        super.close();
        this.dispatchEvent(new Event('close'));
      }
    };
  });
  return {
    shown: () => page.evaluate(() => [...shownNotifications].map(({ title, body }) => ({ title, body }))),
    /** What was told since the page opened, also what is gone by now. */
    told: () => page.evaluate(() => toldNotifications),
    tap: (title: string) =>
      page.evaluate((wanted) => {
        const found = [...shownNotifications].find((shown) => shown.title === wanted);
        if (!found) throw new Error(`no notification says "${wanted}"`);
        found.dispatchEvent(new Event('click'));
      }, title),
  };
}
