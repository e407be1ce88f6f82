/*
 * Puts a search field, a delete button, a grid of emoji rows and a bar of groups together, and
 * tells its owner of taps through callbacks. The query decides which rows the grid gets: the
 * recent emoji followed by the groups while it is blank, the results of the search otherwise. A
 * picked emoji goes to the owner and into the recent list, whose store feeds the first rows again.
 * A held emoji is kept as state and drawn large over the rest.
 */
import { useEffect, useRef, useState } from 'react';
import { type FlatList, StyleSheet, View } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { keepFocus } from '@/platform/keys/keyboard';
import { useStore } from '@/store';
import { EXPRESSION } from '../expressionSizes';
import { SearchField } from '../SearchField';
import { AnimatedEmoji } from './AnimatedEmoji';
import { EmojiGrid, HEADER } from './EmojiGrid';
import { EMOJI_GROUPS, type EmojiGroup, emojiName } from './emojiNames';
import { type EmojiRow, headerKey, rowsOf } from './emojiRows';
import { GroupBar } from './GroupBar';
import { IconBackspace } from './icons';
import { createRecentEmoji } from './recentEmoji';
import { searchEmoji } from './searchEmoji';

const CELL = EXPRESSION.emojiCell;
/** How long an emoji shows large that nobody holds. */
const PEEK_MS = 2_500;

type Props = {
  /** What there is room for. */
  height: number;
  /**
   * Called for a tap, not for a hold, which only shows the emoji large.
   */
  onEmoji: (emoji: string) => void;
  onBackspace: () => void;
  onSearching: (on: boolean) => void;
};

/** All emoji to choose from. What becomes of the chosen one is up to the owner. */
export function EmojiTab({ height, onEmoji, onBackspace, onSearching }: Props) {
  const { c } = useTheme();
  const list = useRef<FlatList<EmojiRow>>(null);
  // Columns are needed before anything is measured, so 360 serves until the first layout tells the
  // real width.
  const [width, setWidth] = useState(360);
  const [query, setQuery] = useState('');
  const [isSearching, setSearching] = useState(false);
  const [held, setHeld] = useState<string | null>(null);
  // The function itself is passed, not its result, so that later renders keep the first store
  // instead of making another.
  const [recent] = useState(createRecentEmoji);
  // The void matters: an effect may return only a cleanup function, and read returns a promise.
  useEffect(() => void recent.read(), [recent]);

  // Part of a cell doesn't count: room for 7.9 cells gives 7 columns. Room for 4 still gives 6.
  const columns = Math.max(6, Math.floor(width / CELL));
  const recents = groupOf('recent', 'Recently used', useStore(recent.emoji));
  const groupRows = rowsOf(EMOJI_GROUPS, columns); // stay the same after a tap, so that they aren't drawn anew
  // Without recent emoji the first rowsOf gives no rows, so the list then starts with the header
  // of the first group.
  const browsing = [...rowsOf([recents], columns), ...groupRows];
  const isBrowsing = query.trim() === '';

  // Starts at the top with each change, since an offset in the former rows means nothing in the
  // new ones.
  function search(text: string) {
    setQuery(text);
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }

  // Looks the header up among the browsing rows, which is right because the bar shows only while
  // the grid has these. The bar also leaves the recent group out when it is empty and so has no
  // header to find.
  function jump(group: string) {
    const index = browsing.findIndex(({ key }) => key === headerKey(group));
    list.current?.scrollToIndex({ index, animated: false });
  }

  function searching(on: boolean) {
    setSearching(on);
    onSearching(on);
  }

  // For an emoji shown without a finger on it, which no release will end. The timer clears only
  // its own: if another emoji is held a second later, the first timer finds that one in state and
  // leaves it.
  function peek(emoji: string) {
    setHeld(emoji);
    setTimeout(() => setHeld((now) => (now === emoji ? null : now)), PEEK_MS);
  }

  // The owner hears of it at once; storing the recent list goes on behind and isn't waited for.
  function pick(emoji: string) {
    onEmoji(emoji);
    void recent.add(emoji);
  }

  // What two strips of touch height and a gap leave over, the group bar being one strip. Three
  // cells are the least, however low the tab is.
  const room = Math.max(3 * CELL, height - 2 * control.touchMin - space[5]);
  return (
    <View {...keepFocus} onLayout={onLaidOut((layout) => setWidth(layout.width))} style={{ maxHeight: height }}>
      <View style={styles.top}>
        <View style={styles.search}>
          <SearchField label="Search emoji" placeholder="Search emoji" onChangeText={search} onSearching={searching} />
        </View>
        <PressScale
          accessibilityRole="button"
          accessibilityLabel="Delete the last character"
          hitSlop={control.hitSlop}
          onPress={onBackspace}
          style={styles.backspace}
        >
          <IconBackspace color={c['text.muted']} />
        </PressScale>
      </View>
      <EmojiGrid
        ref={list}
        rows={isBrowsing ? browsing : foundRows(query, columns)}
        columns={columns}
        height={isSearching ? 2 * CELL + HEADER : room}
        onPick={pick}
        onHold={setHeld}
        onPeek={peek}
      />
      {isBrowsing && (
        <GroupBar groups={recents.items.length > 0 ? [recents, ...EMOJI_GROUPS] : EMOJI_GROUPS} onPick={jump} />
      )}
      {held && <Preview emoji={held} />}
    </View>
  );
}

/**
 * Stored emoji may be absent from the list; emojiName then gives the emoji itself as its name. The
 * search reads EMOJI_GROUPS and not these items, so words plays no part here.
 */
const groupOf = (key: string, label: string, emoji: readonly string[]): EmojiGroup => ({
  key,
  label,
  items: emoji.map((one) => ({ emoji: one, name: emojiName(one), words: '' })),
});

function foundRows(query: string, columns: number): EmojiRow[] {
  const items = searchEmoji(query);
  // The key equals headerKey('found'), so the header stays the same row when results come or go.
  if (items.length === 0) return [{ key: 'h-found', header: 'Nothing found' }];
  return rowsOf([{ key: 'found', label: 'Found', items }], columns);
}

function Preview({ emoji }: { emoji: string }) {
  const { c } = useTheme();
  return (
    <View style={styles.over}>
      <View style={[styles.card, shadowFor('card'), { backgroundColor: c['bg.raised'], borderColor: c.rule }]}>
        <AnimatedEmoji emoji={emoji} size={EXPRESSION.preview} loop />
        <Text aria-hidden variant="body.sm" style={styles.name}>
          {emojiName(emoji)}
        </Text>
      </View>
    </View>
  );
}

/**
 * The layer over the tab lets pointers through, so the press that opened the preview still belongs
 * to the emoji beneath.
 */
const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', paddingTop: space[2], paddingLeft: space[4] },
  search: { flex: 1 },
  backspace: { width: control.touchMin, alignItems: 'center', justifyContent: 'center', alignSelf: 'stretch' },
  over: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  card: {
    alignItems: 'center',
    gap: space[2],
    padding: space[6],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  name: { maxWidth: 200, textAlign: 'center' },
});
