import { useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';
import { WebView as NativeWebView, type WebViewProps as NativeProps } from 'react-native-webview';
import type { WebViewProps } from './webView.types';

const locked: NativeProps = {
  setSupportMultipleWindows: false,
  javaScriptCanOpenWindowsAutomatically: false,
  allowFileAccess: false,
  allowFileAccessFromFileURLs: false,
  allowUniversalAccessFromFileURLs: false,
  mixedContentMode: 'never',
  geolocationEnabled: false,
  allowsProtectedMedia: false,
  // The view hands addresses that are not on this list to the phone to open. `mayLoad` decides instead.
  originWhitelist: ['*'],
};

/** Keeps a page from scrolling: the view's own setting does nothing on Android. */
const NO_SCROLLING = `document.documentElement.style.overflow = 'hidden';`;

export function WebView(props: WebViewProps) {
  const { ref, page, firstScript = '', loadedScript = '', onMessage, mayLoad, onLoaded, onFailed } = props;
  const { onHttpError, onHistory, isPrivate = false, scrolls = true, nativeID, style } = props;
  const view = useRef<NativeWebView>(null);
  useImperativeHandle(ref, () => ({
    run: (script) => view.current?.injectJavaScript(script),
    go: (url) => view.current?.injectJavaScript(`location.href = ${JSON.stringify(url)}; true;`),
    back: () => view.current?.goBack(),
  }));
  return (
    <View style={style}>
      <NativeWebView
        {...locked}
        ref={view}
        source={'url' in page ? { uri: page.url } : { html: page.html, baseUrl: page.base }}
        injectedJavaScriptBeforeContentLoaded={firstScript}
        injectedJavaScript={scrolls ? loadedScript : `${NO_SCROLLING}\n${loadedScript}`}
        // The page gets its way to post only while somebody listens.
        onMessage={onMessage && (({ nativeEvent }) => onMessage(nativeEvent.data, nativeEvent.url))}
        onShouldStartLoadWithRequest={({ url, isTopFrame }) => mayLoad?.({ url, topFrame: isTopFrame ?? true }) ?? true}
        onLoad={onLoaded}
        onError={(event) => {
          event.preventDefault(); // or the library covers the view with the details
          onFailed?.();
        }}
        onHttpError={({ nativeEvent }) => onHttpError?.(nativeEvent.statusCode, nativeEvent.url)}
        onNavigationStateChange={({ canGoBack }) => onHistory?.(canGoBack)}
        incognito={isPrivate}
        domStorageEnabled
        allowsFullscreenVideo
        mediaPlaybackRequiresUserAction={false}
        nestedScrollEnabled={scrolls}
        nativeID={nativeID}
        style={{ backgroundColor: 'transparent' }}
      />
    </View>
  );
}
