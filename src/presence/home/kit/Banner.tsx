/*
 * Shows a tinted strip with an icon, a small heading and a title of at most two lines, plus a
 * button when there is something to do. The button depends on the handler alone: without
 * `onAction` it is left out, even if a label was passed. Colours come from the accent of the
 * theme, so callers choose only words, icon and action.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { IconVideo } from '@/ui/dev2/icons';
import { PillAction } from './HomeNote';

/**
 * `action` falls back to "Open" and `icon` to the video icon. The spoken label joins action and
 * title, as in "Open: Book club", because "Open" alone would not say what it opens.
 */
type Props = { kicker: string; title: string; action?: string; onAction?: () => void; icon?: ReactNode };

/** Something that is about to happen. */
export function Banner({ kicker, title, action = 'Open', onAction, icon }: Props) {
  const { accent, accentA, onAccent } = useDev2();
  return (
    <View style={[styles.banner, { backgroundColor: accent.wash, borderColor: accent.rule }]}>
      <View style={[styles.tile, { backgroundColor: accentA(0.16) }]}>{icon ?? <IconVideo color={accent.text} />}</View>
      <View style={styles.words}>
        <Kicker color={accent.text}>{kicker}</Kicker>
        <DText s="row.title" numberOfLines={2}>
          {title}
        </DText>
      </View>
      {onAction && (
        <PillAction
          label={action}
          accessibilityLabel={`${action}: ${title}`}
          ground={accent.base}
          ink={onAccent}
          onPress={onAction}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    padding: space.cardPad,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  tile: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
});
