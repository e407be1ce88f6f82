/** Keeps the widget on the phone's home screen up to date. The app has none yet. */
export function WidgetSync() {
  return null;
}
