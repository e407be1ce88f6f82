import type { ComponentType, Ref } from 'react';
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
  /** Runs in every frame before its content. */
  firstScript?: string;
  /** Runs in the page, not in its frames, each time it has loaded. */
  loadedScript?: string;
  /** What the page posts with `window.ReactNativeWebView.postMessage`, and the address of the page that did. */
  onMessage?(text: string, from: string): void;
  /** Asked before the page or a frame in it goes anywhere. Everything may load when this is missing. */
  mayLoad?(request: { url: string; topFrame: boolean }): boolean;
  onLoaded?(): void;
  onFailed?(): void;
  onHttpError?(status: number, url: string): void;
  onHistory?(canGoBack: boolean): void;
  /** Nothing that pages store outlives the view. */
  isPrivate?: boolean;
  scrolls?: boolean;
  nativeID?: string;
  style?: StyleProp<ViewStyle>;
};

export type WebView = ComponentType<WebViewProps>;
