import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type WebPage =
  | { url: string }
  /** A page of our own, which stands under the base address as if it came from there. */
  | { html: string; base: string };

export type WebViewHandle = {
  /** Runs a script in the page that is shown. */
  run(script: string): void;
  go(url: string): void;
  back(): void;
};

/**
 * Shows a web page, locked down: no windows, no files, no place, no camera, no microphone, nothing over plain http in
 * a secure page. Media play in place and without a touch.
 */
export type WebViewProps = {
  ref?: Ref<WebViewHandle>;
  page: WebPage;
  /** Runs before the page's content. Neither Android's view nor a browser lets it into the frames inside. */
  firstScript?: string;
  /** Runs in the page, not in its frames, each time it has loaded. */
  loadedScript?: string;
  /** What the page posts with `window.ReactNativeWebView.postMessage`, and the address of the page that did. */
  onMessage?(text: string, from: string): void;
  /**
   * Asked before the page goes anywhere, and before some frames do, which Android does not tell from the page. Everything
   * may load when this is missing.
   */
  mayLoad?(request: { url: string; topFrame: boolean }): boolean;
  onLoaded?(): void;
  onFailed?(): void;
  onHttpError?(status: number, url: string): void;
  onHistory?(canGoBack: boolean): void;
  /** Begins without cookies and keeps no copies of what it loads. */
  isPrivate?: boolean;
  scrolls?: boolean;
  nativeID?: string;
  style?: StyleProp<ViewStyle>;
};
