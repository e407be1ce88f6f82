/*
 * Shows the consent sentence with two links in it, to the terms and to the privacy policy. There
 * is no box to tick, so the sentence belongs beside the button that goes on.
 */
import { StyleSheet, Text } from 'react-native';
import { reported } from '@/backend/client/report';
import { enterKey } from '@/platform/keys/enterKey';
import { links } from '@/platform/device/links';
import { PRIVACY_URL, TERMS_URL } from '../site';
import { ObNote } from './texts';

/** What somebody agrees to by going on. */
export function ObConsent() {
  return (
    <ObNote>
      By continuing you confirm you’re 18 or over and agree to the <Page address={TERMS_URL}>Terms</Page> and{' '}
      <Page address={PRIVACY_URL}>Privacy policy</Page>.
    </ObNote>
  );
}

function Page({ address, children }: { address: string; children: string }) {
  // A Text inside a Text flows and wraps with the sentence. If the page can't be opened, the
  // rejection is caught and reported instead of staying unhandled.
  return (
    <Text
      {...enterKey}
      accessibilityRole="link"
      accessibilityHint="Opens in your browser"
      suppressHighlighting
      onPress={() => void links.open(address).catch(reported('legal.open'))}
      style={styles.link}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ link: { textDecorationLine: 'underline' } });
