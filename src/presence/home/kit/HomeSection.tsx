/*
 * Lays a titled header, with a link at its end if one is given, over whatever children the caller
 * passes in.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

type Props = { title: string; link?: { label: string; onPress: () => void }; children: ReactNode };

export function HomeSection({ title, link, children }: Props) {
  const { accent } = useDev2();
  // The link is spoken with the title before it, so a title "Moments" and a label "See all" give
  // "Moments: See all", which still makes sense out of context.
  return (
    <View style={styles.section}>
      <View style={styles.head}>
        <DText s="section" accessibilityRole="header" numberOfLines={1} style={styles.title}>
          {title}
        </DText>
        {link && (
          <Press
            accessibilityRole="button"
            accessibilityLabel={`${title}: ${link.label}`}
            hitSlop={8}
            onPress={link.onPress}
          >
            <DText s="meta" color={accent.text}>
              {link.label}
            </DText>
          </Press>
        )}
      </View>
      {children}
    </View>
  );
}

/**
 * The title takes the free width and so pushes the link to the far edge.
 */
const styles = StyleSheet.create({
  section: { gap: space.g12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g12, minHeight: 28 },
  title: { flex: 1 },
});
