/*
 * Shows a map page in a web view under a transparent button that covers it. The web view is keyed
 * by its address, so a new address makes a new view instead of leading the old one on. Each load
 * is put to isMapPage, which decides whether it may go ahead.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { WebView } from '@/platform/screen/webView';
import { isMapPage } from '../mapLinks';

type Props = {
  /** The map's page. */
  url: string;
  /**
   * The only words a screen reader gets from the button, which has no content.
   */
  label: string;
  role: 'link' | 'button';
  height: number;
  onPress: () => void;
};

/** A small map to look at. It takes no touches itself, but can be pressed as a whole. */
export function MapPanel({ url, label, role, height, onPress }: Props) {
  const { sunken, hair } = useDev2();
  return (
    <View style={[styles.panel, { height, backgroundColor: sunken, borderColor: hair.base }]}>
      <View style={styles.map}>
        <WebView
          key={url}
          page={{ url }}
          mayLoad={(request) => isMapPage(request.url)}
          isPrivate
          scrolls={false}
          style={styles.page}
        />
      </View>
      <Press accessibilityRole={role} accessibilityLabel={label} onPress={onPress} style={StyleSheet.absoluteFill} />
    </View>
  );
}

/**
 * The hidden overflow cuts the page to the rounded corners. Without pointerEvents on the map,
 * touches could reach the page as well.
 */
const styles = StyleSheet.create({
  panel: { borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  map: { flex: 1, pointerEvents: 'none' },
  page: { flex: 1 },
});
