/*
 * Builds a pressable card from the shared Row by handing it a look, whose wash, rule and text
 * colours come from the current theme. The caller's icon is drawn inside a Disc at the end of the
 * row, and the row as a whole takes the press.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { edged } from '@/ui/dev2/buttonLook';
import type { Icon } from '@/ui/icon';
import { Row } from '@/ui/parts/Row';

type Props = {
  /** Stands before the words. */
  lead: ReactNode;
  title: string;
  sub: string;
  icon: Icon;
  onPress: () => void;
};

/** One thing that the user could do next. */
export function PromoCard({ lead, title, sub, icon: Glyph, onPress }: Props) {
  const { accent, onAccent, text, muted } = useDev2();
  const look = {
    box: [styles.card, edged(accent.wash, accent.rule)],
    title: [dev2Text('row.strong', { tabular: true }), { color: text }],
    detail: [dev2Text('meta'), styles.sub, { color: muted }],
  };
  const end = (
    <Disc colour={accent.base}>
      <Glyph size={17} strokeWidth={1.8} color={onAccent} />
    </Disc>
  );
  return <Row look={look} icon={lead} title={title} detail={sub} end={end} onPress={onPress} />;
}

/** Carries an icon that can't be pressed by itself. */
export function Disc({ colour, size = 36, children }: { colour: string; size?: number; children: ReactNode }) {
  // Width and height are the same, so the pill radius makes a circle of the box. At the default of
  // 36, the glyph of 17 that PromoCard puts in it has 9.5 free on each side.
  return <View style={[styles.disc, { width: size, height: size, backgroundColor: colour }]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: { gap: space.g12, padding: space.cardPad, borderRadius: radius.lg },
  sub: { marginTop: space.g2 },
  disc: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
});
