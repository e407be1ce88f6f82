import type { Page } from 'playwright';

declare global {
  var shownNotifications: Set<Notification>;
  var toldNotifications: string[];
}

/** The notifications of a phone, which stand outside the app's window: a test can't find them there. */
export async function keepNotifications(page: Page) {
  await page.addInitScript(() => {
    globalThis.shownNotifications = new Set();
    globalThis.toldNotifications = [];
    globalThis.Notification = class extends Notification {
      constructor(title: string, options?: NotificationOptions) {
        super(title, options);
        shownNotifications.add(this);
        toldNotifications.push(this.body);
        this.addEventListener('close', () => shownNotifications.delete(this));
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
