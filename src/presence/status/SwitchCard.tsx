/*
 * Sets a shield, a title with a line below it and a switch side by side on a glass card. The card
 * holds no state and doesn't look at the switch: the caller builds it, with its value and its
 * handler, and passes it in ready made.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { GlassCard } from '@/ui/dev2/cards';
import { lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';

/**
 * Made once, outside the component. Made during a render, it would be a new component type each
 * time and be mounted afresh.
 */
const Shield = lineIcon(shapes.shield, { size: 16, strokeWidth: 1.7 });

type Props = { title: string; sub: string; toggle: ReactNode };

/** A switch for who may still get through. */
export function SwitchCard({ title, sub, toggle }: Props) {
  const { tile, muted } = useDev2();
  return (
    <GlassCard>
      <View style={styles.row}>
        <View style={[styles.tile, { backgroundColor: tile }]}>
          <Shield color={muted} />
        </View>
        <View style={styles.words}>
          <DText s="body">{title}</DText>
          <DText s="meta" color={muted}>
            {sub}
          </DText>
        </View>
        {toggle}
      </View>
    </GlassCard>
  );
}

/**
 * The words take the width that the tile and the switch leave, and with a minimum of 0 they wrap
 * instead of pushing the switch out.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g12 },
  tile: {
    width: size.rowIcon,
    height: size.rowIcon,
    borderRadius: radius.tile,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, minWidth: 0 },
});
