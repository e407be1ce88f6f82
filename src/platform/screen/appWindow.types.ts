/** What lies behind everything the app draws, and shows for a moment when a screen opens or the phone turns. */
export type AppWindow = {
  /** In a browser the page's own parts, such as dialogs and scroll bars, follow the theme too. */
  dress(theme: 'light' | 'dark', ground: string): Promise<void>;
};
