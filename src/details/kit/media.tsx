/*
 * Draws a square of media and the small time tag that can lie on it. MediaTile clips the picture
 * or stripes and its children to one rounded box. DurationTag is positioned absolutely against its
 * parent's lower left corner, so it belongs among the tile's children.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { MovingPicture } from '@/platform/pictures/movingPicture';
import { Stripes } from '@/ui/dev2/Stripes';
import { DEV2_CHATX, useChatx } from './chatx';

type TileProps = {
  /**
   * Null and an empty string both lead to the stripes.
   */
  uri: string | null;
  /** Names the picture where the phone keeps it: its address changes. */
  cacheKey?: string;
  r: number;
  size: number;
  children?: ReactNode;
};

/** A square picture, or stripes in its place. */
export function MediaTile({ uri, cacheKey, r, size, children }: TileProps) {
  const { p } = useChatx();
  // Without a cacheKey the uri serves as the key, so a changed uri then counts as another picture.
  return (
    <View style={[styles.tile, { width: size, height: size, borderRadius: r }]}>
      {uri ? (
        <MovingPicture
          uri={uri}
          cacheKey={cacheKey ?? uri}
          style={[StyleSheet.absoluteFill, { backgroundColor: p.sunken }]}
        />
      ) : (
        <Stripes radius={r} style={StyleSheet.absoluteFill} />
      )}
      {children}
    </View>
  );
}

export function DurationTag({ label }: { label: string }) {
  const { p } = useChatx();
  return (
    <View style={[styles.tag, { backgroundColor: DEV2_CHATX.deep }]}>
      <DText s="time" color={p.onDeep} style={styles.figures}>
        {label}
      </DText>
    </View>
  );
}

/**
 * Hiding the overflow is what cuts the absolutely filled picture to the rounded corners.
 */
const styles = StyleSheet.create({
  tile: { overflow: 'hidden' },
  tag: { position: 'absolute', left: 6, bottom: 6, paddingHorizontal: 6, borderRadius: radius.pill },
  figures: { fontVariant: ['tabular-nums'] },
});
