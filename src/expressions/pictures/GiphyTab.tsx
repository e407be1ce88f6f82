/*
 * Lets the user search GIPHY for GIFs or stickers and pick one from a grid. Without an API key a
 * notice takes the place of the search, and no results store is created. With one, the field's
 * text goes to the store, the store's items and status come back to be drawn, and scrolling near
 * the end asks it for more. A pick is only reported upwards; sending is up to the caller.
 */
import { useEffect, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useStore } from '@/store';
import { Pill } from '@/ui/classic/Pill';
import { within } from '@/within';
import { EXPRESSION } from '../expressionSizes';
import type { GiphyRef } from '../giphyRef';
import { SearchField } from '../SearchField';
import { type GiphyKind, giphyKey, giphySearch } from './giphy';
import { GiphyPicture } from './GiphyPicture';
import { createGiphyResults } from './giphyResults';

type Props = {
  kind: GiphyKind;
  /**
   * Covers the field, the grid and the credit line together; the grid gets what the other two
   * leave.
   */
  height: number;
  onPick: (gif: GiphyRef) => void;
  onSearching: (on: boolean) => void;
};

/**
 * The send text opens each cell's spoken label, as in "Send GIF: Waving", or "Send GIF: from
 * GIPHY" for one without a title.
 */
const texts = {
  gifs: {
    missing: "GIFs aren't set up yet.",
    placeholder: 'Search GIPHY',
    label: 'Search GIFs on GIPHY',
    send: 'Send GIF',
  },
  stickers: {
    missing: "GIPHY stickers aren't set up yet.",
    placeholder: 'Search GIPHY stickers',
    label: 'Search stickers on GIPHY',
    send: 'Send sticker',
  },
};

/** GIFs or stickers of the GIF service to choose from. */
export function GiphyTab({ height, ...search }: Props) {
  return <View style={{ height }}>{giphyKey() ? <Search {...search} /> : <NotSetUp kind={search.kind} />}</View>;
}

function NotSetUp({ kind }: { kind: GiphyKind }) {
  const { c } = useTheme();
  return (
    <View style={styles.centre}>
      <Text style={styles.centred}>{texts[kind].missing}</Text>
      <Text variant="body.sm" color={c['text.muted']} style={styles.centred}>
        Emoji and Velmora's own stickers work now.
      </Text>
    </View>
  );
}

function Search({ kind, onPick, onSearching }: Omit<Props, 'height'>) {
  const { c } = useTheme();
  // The initializer runs once per mount, so typing and rerenders keep the same store. It also
  // holds on to the first kind it was given: showing the other kind takes a fresh mount.
  const [found] = useState(() => createGiphyResults((query, offset) => giphySearch(kind, query, offset)));
  // Whatever start returns is handed to React as the effect's cleanup, so it has to be a function
  // or nothing.
  useEffect(() => found.start(), [found]);
  // A failure replaces the grid only while there are no items. If a later page fails, what was
  // already found stays on screen.
  const { items, status } = useStore(found.results);
  const { label, placeholder } = texts[kind];
  return (
    <>
      <View style={styles.field}>
        <SearchField label={label} placeholder={placeholder} onChangeText={found.type} onSearching={onSearching} />
      </View>
      {status === 'failed' && items.length === 0 ? (
        <View style={styles.centre}>
          <Text variant="body.sm" color={c['text.muted']} style={styles.centred}>
            GIPHY didn't answer. Check your connection and try again.
          </Text>
          <Pill kind="ghost" label="Try again" onPress={found.again} />
        </View>
      ) : (
        <Grid kind={kind} items={items} isLoading={status === 'loading'} onPick={onPick} onEnd={found.more} />
      )}
      <Text variant="micro" color={c['text.faint']} style={styles.source}>
        Powered by GIPHY
      </Text>
    </>
  );
}

/** At the left and at the right of all cells together. */
const INSET = space[3];
/**
 * Each cell pads itself by half of this, so two neighbours together make one whole gap.
 */
const GAP = space[3];

type GridProps = {
  kind: GiphyKind;
  items: readonly GiphyRef[];
  /**
   * Keeps "Nothing found." away while a first answer is still awaited.
   */
  isLoading: boolean;
  onPick: (gif: GiphyRef) => void;
  onEnd: () => void;
};

function Grid({ kind, items, isLoading, onPick, onEnd }: GridProps) {
  const { c } = useTheme();
  // A guess for the first render, until the list reports its real width.
  const [width, setWidth] = useState(360);
  const isGif = kind === 'gifs';
  // GIFs have two columns. Stickers get as many as fit, but at least three: a width of 360 gives
  // 360 / 84, so 4, while 250 would give 2 and is raised to 3.
  const columns = isGif ? EXPRESSION.gifColumns : Math.max(3, Math.floor(width / EXPRESSION.stickerCell));
  // Rounded down, so that the cells of a row never add up to more than the room between the
  // insets.
  const cell = Math.floor((width - 2 * INSET) / columns);
  // Stickers are square. A GIF keeps its ratio between 0.5 and 1.2: in a cell 170 wide, 200 by 113
  // becomes 96 high, and 200 by 400 stops at 204 instead of 340.
  const heightOf = (gif: GiphyRef) => (isGif ? Math.round(cell * within(gif.height / gif.width, 0.5, 1.2)) : cell);
  // A new column count mounts a new list, which starts again at the top. This settles at once,
  // because the measured width doesn't depend on the columns.
  return (
    <FlatList
      key={columns} // a list can't change its columns
      data={items}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      keyboardShouldPersistTaps="handled"
      onEndReached={onEnd}
      onEndReachedThreshold={0.6}
      onLayout={onLaidOut((layout) => setWidth(layout.width))}
      contentContainerStyle={styles.grid}
      ListEmptyComponent={
        isLoading ? null : (
          <Text variant="body.sm" color={c['text.muted']} style={styles.nothing}>
            Nothing found.
          </Text>
        )
      }
      renderItem={({ item }) => (
        <PressScale
          accessibilityRole="button"
          accessibilityLabel={`${texts[kind].send}: ${item.title ?? 'from GIPHY'}`}
          onPress={() => onPick(item)}
          style={{ width: cell, height: heightOf(item), padding: GAP / 2 }}
        >
          <GiphyPicture
            gif={item}
            fit={isGif ? 'cover' : 'contain'}
            style={[styles.picture, isGif && { backgroundColor: c['bg.sunken'] }]}
          />
        </PressScale>
      )}
    />
  );
}

/**
 * The picture has no size of its own: it fills its cell inside the padding, so the cell's width
 * and height must be set.
 */
const styles = StyleSheet.create({
  field: { padding: space[4] },
  centre: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: space[4], padding: space.gutter },
  centred: { textAlign: 'center' },
  grid: { paddingHorizontal: INSET },
  picture: { flex: 1, borderRadius: radius.md },
  nothing: { marginTop: space[8], textAlign: 'center' },
  source: { paddingVertical: space[2], textAlign: 'center' },
});
