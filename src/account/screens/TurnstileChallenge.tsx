/*
 * Keeps the captcha page running in a web view and passes its proofs to the shared captcha state,
 * from which requests take them. Messages from the page come in through `hear`, and a spent proof
 * sends a reset script back into it. The view stays mounted while hidden, because the page can
 * often finish without the person, and it opens only when the page reports that it needs them.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { config } from '@/platform/device/config';
import { WebView } from '@/platform/screen/webView';
import type { WebViewHandle } from '@/platform/screen/webView.types';
import { captchaSiteKey, onCaptchaSpent, setCaptchaToken } from '../captcha';
import { CAPTCHA_PAGE } from '../site';
import { captchaMessageOf, secureOrigin } from './captchaPage';

/** Proves to the backend that a person is there. It shows only when that person has something to do for it. */
export function TurnstileChallenge() {
  const siteKey = captchaSiteKey();
  // Without a site key no page is loaded and no proof is ever set from here.
  return siteKey && <Challenge siteKey={siteKey} />;
}

const OWN_ORIGIN = secureOrigin(CAPTCHA_PAGE);
const ORIGINS = [OWN_ORIGIN, secureOrigin(config.captchaOrigin)];

/**
 * An address that is not https has a null origin. The null check matters because ORIGINS may
 * itself hold a null, which would otherwise match it.
 */
const mayLoad = ({ url }: { url: string }) => {
  const origin = secureOrigin(url);
  return url === 'about:blank' || (origin !== null && ORIGINS.includes(origin));
};

/** A proof serves once, so the page is asked for the next one as soon as it is taken. */
const RESET = `if (window.turnstile) turnstile.reset(document.getElementById('w')); true;`;

function Challenge({ siteKey }: { siteKey: string }) {
  const { theme, page } = useDev2();
  const [isOpen, setOpen] = useState(false);
  const view = useRef<WebViewHandle>(null);
  // A proof must not outlive the page that gave it, so leaving clears it after the listener is
  // released.
  useEffect(() => {
    const release = onCaptchaSpent(() => view.current?.run(RESET));
    return () => {
      release();
      setCaptchaToken(null);
    };
  }, []);

  function hear(text: string, from: string) {
    // The captcha service's origin may load in the view, but only the app's own page is heard.
    if (OWN_ORIGIN === null || secureOrigin(from) !== OWN_ORIGIN) return;
    const message = captchaMessageOf(text);
    if (message?.type === 'interactive') setOpen(true);
    else if (message?.type === 'token') {
      // Storing a proof also closes the box. An expiry or an error drops the stored proof and
      // leaves the box as it is.
      setCaptchaToken(message.token);
      setOpen(false);
    } else if (message) setCaptchaToken(null);
  }

  return (
    <View
      accessibilityLabel={isOpen ? "Check that you're a person" : undefined}
      aria-hidden={!isOpen}
      importantForAccessibility={isOpen ? 'auto' : 'no-hide-descendants'}
      style={[styles.box, isOpen && [styles.open, { backgroundColor: page }]]}
    >
      <WebView
        ref={view}
        page={{ url: `${CAPTCHA_PAGE}?sitekey=${encodeURIComponent(siteKey)}&theme=${theme}` }}
        mayLoad={mayLoad}
        onMessage={hear}
        onFailed={() => setCaptchaToken(null)}
        scrolls={false}
        style={styles.page}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignSelf: 'center', width: 304, maxWidth: '100%', height: 1, opacity: 0, pointerEvents: 'none' },
  open: { height: 70, opacity: 1, pointerEvents: 'auto' },
  page: { flex: 1 },
});
