import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import type { Icon } from '@/ui/icon';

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
  const { accent, onAccent, muted } = useDev2();
  return (
    <Press
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${sub}`}
      onPress={onPress}
      style={[styles.card, { backgroundColor: accent.wash, borderColor: accent.rule }]}
    >
      {lead}
      <View style={styles.words}>
        <DText s="row.strong" tabular numberOfLines={2}>
          {title}
        </DText>
        <DText s="meta" color={muted}>
          {sub}
        </DText>
      </View>
      <Disc colour={accent.base}>
        <Glyph size={17} strokeWidth={1.8} color={onAccent} />
      </Disc>
    </Press>
  );
}

/** Carries an icon that can't be pressed by itself. */
export function Disc({ colour, size = 36, children }: { colour: string; size?: number; children: ReactNode }) {
  return <View style={[styles.disc, { width: size, height: size, backgroundColor: colour }]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    padding: space.cardPad,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  disc: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
});
