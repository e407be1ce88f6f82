/*
 * Shows the user's stickers in a grid that opens with a cell for making a new one. The caller owns
 * the list and what happens on a press; a press hands the whole item back, and so does a hold.
 * Every picture goes through OwnPhoto, which turns the item's stored path into a uri before it is
 * drawn. The explaining text comes under the grid, and only when the caller says so.
 */
import { StyleSheet, View } from 'react-native';
import { usePhoto } from '@/backend/media/usePhoto';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, icon, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Plus } from '@/ui/classic/signs';
import { EXPRESSION } from '../expressionSizes';
import { StickerCell, StickerGrid } from './StickerGrid';
import { StickerPhoto } from './StickerPhoto';
import type { TrayItem } from './tray';

type Props = {
  items: readonly TrayItem[];
  /** Says what this is for when there are none. */
  isNew: boolean;
  onPick: (item: TrayItem) => void;
  onHold: (item: TrayItem) => void;
  onMake: () => void;
};

/** The stickers that the user made, after the way to make one. */
export function OwnStickers({ items, isNew, onPick, onHold, onMake }: Props) {
  // A null or absent label is read out as "made from a photo", so a sticker saved without words
  // still has a name for screen readers.
  const { c } = useTheme();
  return (
    <>
      <StickerGrid>
        <StickerCell label="Make a sticker from a photo" onPress={onMake}>
          <View style={[styles.make, { borderColor: c['rule.strong'] }]}>
            <Plus size={icon.md} color={c['gold.text']} />
            <Text variant="micro" color={c['text.muted']}>
              From a photo
            </Text>
          </View>
        </StickerCell>
        {items.map((item) => (
          <StickerCell
            key={item.id}
            label={`Send sticker: ${item.label ?? 'made from a photo'}`}
            hint="Hold to remove it from your stickers."
            onPress={() => onPick(item)}
            onHold={() => onHold(item)}
          >
            <OwnPhoto item={item} />
          </StickerCell>
        ))}
      </StickerGrid>
      {isNew && (
        <Text variant="body.sm" color={c['text.muted']} style={styles.hint}>
          Make a sticker from any photo. Only you see your stickers until you send one.
        </Text>
      )}
    </>
  );
}

/**
 * A component of its own because usePhoto is a hook: it can't be called inside the map above,
 * where the number of calls would change with the list.
 */
function OwnPhoto({ item: { path, shape } }: { item: TrayItem }) {
  // The cache key below is built from the path and not from this uri, so it stays the same if the
  // uri for the same photo changes.
  const uri = usePhoto('stickers', path);
  return <StickerPhoto uri={uri} cacheKey={`stickers/${path}`} shape={shape} size={EXPRESSION.stickerCell} />;
}

const styles = StyleSheet.create({
  make: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[2],
    borderWidth: control.hairline,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  hint: { paddingHorizontal: space.gutter, paddingBottom: space.gutter, textAlign: 'center' },
});
