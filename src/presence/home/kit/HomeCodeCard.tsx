/*
 * Shows the user's code three ways: as a QR image of the link, as large text, and through buttons
 * to share or copy it. The card fetches nothing; it turns from loading to ready when `code` stops
 * being null. Both states have the same layout, so nothing jumps when the code arrives.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DEV2_BASE } from '@/design/tokens/dev2Colours';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { Card } from '@/ui/dev2/cards';
import { IconCopy, IconShareUp } from '@/ui/dev2/icons';
import { QrCode } from '@/ui/parts/QrCode';
import { RoundIcon } from './RoundIcon';

/**
 * Text and link come as a pair, so the QR image and the printed code can't be out of step. The
 * handlers are passed on to the buttons only once there is a code.
 */
type Props = {
  /** The user's code and the page that it leads to, once they are known. */
  code: { text: string; link: string } | null;
  onShare: () => void;
  onCopy: () => void;
};

/** The code by which others can ask to connect. */
export function HomeCodeCard({ code, onShare, onCopy }: Props) {
  const { faint, hair } = useDev2();
  const fitting = useFittingLine();
  // Dark on light in both themes, or cameras would miss it.
  const { page: ink, text: paper } = DEV2_BASE.dark;
  // While loading, the tile stays as an empty square with a label that says so, and a non-breaking
  // space keeps the line of the code at its height. The code is spelled out for screen readers:
  // "AB12" is read as "A B 1 2", not as a word.
  return (
    <Card style={[styles.card, { borderColor: hair.base }]}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={code ? `QR code for your code, ${code.text}` : 'Your QR code is loading'}
        style={[styles.tile, { backgroundColor: paper }]}
      >
        {code && <QrCode value={code.link} size={48} color={ink} />}
      </View>
      <View style={styles.words}>
        <DText s="kicker.field" color={faint}>
          Your code
        </DText>
        <DText
          s="code"
          weight="500"
          {...fitting}
          selectable
          accessibilityRole={code ? undefined : 'progressbar'}
          accessibilityLabel={code ? [...code.text].join(' ') : 'Loading'}
          style={styles.code}
        >
          {code?.text ?? '\u00A0'}
        </DText>
        <DText s="small" color={faint}>
          Only people with this code can ask to connect.
        </DText>
      </View>
      <View style={styles.actions}>
        <RoundIcon label="Share your code" size={40} icon={IconShareUp} filled onPress={code ? onShare : undefined} />
        <RoundIcon label="Copy your code" size={40} icon={IconCopy} onPress={code ? onCopy : undefined} />
      </View>
    </Card>
  );
}

/**
 * The QR image is 48 wide in a tile of 64, which leaves a light margin of 8 on each side. Scanners
 * need such a margin to find the edges of the code.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: space.g14, borderWidth: 1 },
  tile: { width: 64, height: 64, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  code: { fontSize: 22, letterSpacing: 2 },
  actions: { gap: space.g8 },
});
