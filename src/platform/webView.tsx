/*
 * Shows a page in the phone's own web view and passes its events on to the app's callbacks. Fixed
 * restrictions are laid down first and the settings of the single page follow. The handle steers
 * the page that is shown: scripts and new addresses are injected into it, and going back uses the
 * view's own history.
 */
import { useImperativeHandle, useRef } from 'react';
import { WebView as NativeWebView, type WebViewProps as NativeProps } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

/**
 * Spread before the other props, so one of the same name written further down in the element would
 * win.
 */
const locked: NativeProps = {
  setSupportMultipleWindows: false,
  javaScriptCanOpenWindowsAutomatically: false,
  allowFileAccess: false,
  allowFileAccessFromFileURLs: false,
  allowUniversalAccessFromFileURLs: false,
  mixedContentMode: 'never',
  geolocationEnabled: false,
  mediaCapturePermissionGrantType: 'deny',
  allowsLinkPreview: false,
  allowsProtectedMedia: false,
  // The view hands addresses that are not on this list to the phone to open. `mayLoad` decides instead.
  originWhitelist: ['*'],
};

export function WebView(props: WebViewProps) {
  const { ref, page, firstScript, loadedScript, onMessage, mayLoad, onLoaded, onFailed, onHttpError, onHistory } =
    props;
  const { isPrivate = false, scrolls = true, nativeID, style } = props;
  const view = useRef<NativeWebView>(null);
  // Looks the view up at each call, so a call while none is mounted does nothing.
  useImperativeHandle(ref, () => ({
    run: (script) => view.current?.injectJavaScript(script),
    // JSON quoting keeps quotes and backslashes in the address from breaking the script. The
    // `page` prop stays as it was.
    go: (url) => view.current?.injectJavaScript(`location.href = ${JSON.stringify(url)}; true;`),
    back: () => view.current?.goBack(),
  }));
  // A request that doesn't tell its frame counts as one for the page itself. The transparent
  // background stands before `style`, which may replace it.
  return (
    <NativeWebView
      {...locked}
      ref={view}
      source={'url' in page ? { uri: page.url } : { html: page.html, baseUrl: page.base }}
      injectedJavaScriptBeforeContentLoaded={firstScript}
      injectedJavaScriptBeforeContentLoadedForMainFrameOnly={false}
      injectedJavaScript={loadedScript}
      // The page gets its way to post only while somebody listens.
      onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data, nativeEvent.url))}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) => mayLoad?.({ url, topFrame: isTopFrame ?? true }) ?? true}
      onLoad={onLoaded}
      onError={onFailed}
      onHttpError={({ nativeEvent }) => onHttpError?.(nativeEvent.statusCode, nativeEvent.url)}
      onNavigationStateChange={({ canGoBack }) => onHistory?.(canGoBack)}
      incognito={isPrivate}
      domStorageEnabled
      allowsInlineMediaPlayback
      allowsFullscreenVideo
      mediaPlaybackRequiresUserAction={false}
      scrollEnabled={scrolls}
      nestedScrollEnabled={scrolls}
      nativeID={nativeID}
      style={[{ backgroundColor: 'transparent' }, style]}
    />
  );
}
