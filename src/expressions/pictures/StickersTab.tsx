/*
 * Lets the user choose a sticker from their own, from a pack or from GIPHY, and hands the choice
 * to a callback for that source. The chosen pill decides which of the three bodies is shown.
 * Making a sticker replaces the whole tab with StickerMaker, and what it makes goes into the tray
 * that the "Mine" grid shows. Holding one of the user's stickers doesn't remove it at once: it
 * opens a question over the grid, and only its answer reaches the tray.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { Acts, Pill } from '@/ui/classic/Pill';
import { EXPRESSION } from '../expressionSizes';
import type { GiphyRef } from '../giphyRef';
import { STICKER_PACKS } from '../stickerPacks';
import { GiphyTab } from './GiphyTab';
import { OwnStickers } from './OwnStickers';
import { PackArt } from './PackArt';
import { PackPills } from './PackPills';
import { StickerCell, StickerGrid } from './StickerGrid';
import { StickerMaker } from './StickerMaker';
import type { TrayItem } from './tray';
import { useTray } from './useTray';

/**
 * Pack ids share one set of keys with "mine" and "giphy", so no pack may use either as its id, or
 * two bodies would show at once.
 */
const pills = [
  { key: 'mine', label: 'Mine' },
  ...STICKER_PACKS.map(({ id, title }) => ({ key: id, label: title })),
  { key: 'giphy', label: 'GIPHY' },
];

type Props = {
  height: number;
  onPack: (pack: string, id: string) => void;
  onTray: (item: TrayItem) => void;
  onGiphy: (gif: GiphyRef) => void;
  onSearching: (on: boolean) => void;
};

/** Stickers to choose from: the user's own, the app's packs, and those of the GIF service. */
export function StickersTab({ height, onPack, onTray, onGiphy, onSearching }: Props) {
  const { c } = useTheme();
  // Opens on the first pack, or on the user's own stickers if there are no packs.
  const [pill, setPill] = useState(STICKER_PACKS[0]?.id ?? 'mine');
  const [isMaking, setMaking] = useState(false);
  // The sticker that the question is about; null means no question is open.
  const [leaving, setLeaving] = useState<TrayItem | null>(null);
  const tray = useTray();
  // Undefined while "mine" or "giphy" is chosen, which is what keeps the pack grid away then.
  const pack = STICKER_PACKS.find(({ id }) => id === pill);

  // Drops an open question, since its sticker may no longer be on screen, and reads the tray again
  // on each press of "Mine", even when that is already chosen.
  function open(next: string) {
    setPill(next);
    setLeaving(null);
    if (next === 'mine') void tray.read();
  }

  // Leaves the maker and adds the new item to the tray, so it can show up without another read.
  function made(item: TrayItem) {
    setMaking(false);
    tray.add(item);
  }

  // Stands after the hooks, which have to run in the same order on every render. The tab itself
  // stays mounted meanwhile, so the chosen pill and the tray are still there on return.
  if (isMaking) {
    // Writing a label is passed on through onSearching, as the search in GIPHY is, so the parent
    // hears of both in the same way.
    return <StickerMaker height={height} onClose={() => setMaking(false)} onMade={made} onWriting={onSearching} />;
  }
  // The hint for new users waits until the tray has loaded, is empty and has no problem, so it
  // doesn't show during loading or after a failure. GiphyTab gets the height less
  // control.touchMin, which is the height of the row of pills above it.
  return (
    <View style={{ height }}>
      <PackPills items={pills} value={pill} onChange={open} />
      <View style={styles.body}>
        {pack && (
          <StickerGrid>
            {pack.stickers.map(({ id, label }) => (
              <StickerCell key={id} label={`Send sticker: ${label}`} onPress={() => onPack(pack.id, id)}>
                <PackArt pack={pack.id} id={id} size={EXPRESSION.stickerCell} />
              </StickerCell>
            ))}
          </StickerGrid>
        )}
        {pill === 'mine' && (
          <OwnStickers
            items={tray.items}
            isNew={tray.status === 'loaded' && tray.items.length === 0 && !tray.problem}
            onPick={onTray}
            onHold={setLeaving}
            onMake={() => setMaking(true)}
          />
        )}
        {pill === 'giphy' && (
          <GiphyTab kind="stickers" height={height - control.touchMin} onPick={onGiphy} onSearching={onSearching} />
        )}
      </View>
      {tray.problem && (
        <Text variant="micro" color={c['text.muted']} accessibilityLiveRegion="assertive" style={styles.problem}>
          {tray.problem}
        </Text>
      )}
      {leaving && (
        <View style={[styles.question, shadowFor('card'), { backgroundColor: c['bg.raised'], borderColor: c.rule }]}>
          <Text variant="body.sm">Remove this sticker? Ones you have sent stay in the chat.</Text>
          <Acts style={styles.answers}>
            <Pill kind="ghost" label="Keep" accessibilityLabel="Keep it" onPress={() => setLeaving(null)} />
            <Pill
              kind="danger"
              label="Remove"
              accessibilityLabel="Remove the sticker"
              onPress={() => {
                // Closes the question at once and doesn't wait for the removal. The next line
                // still has the item, because this handler keeps the value from its own render.
                setLeaving(null);
                void tray.remove(leaving);
              }}
            />
          </Acts>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { flex: 1 },
  problem: { paddingHorizontal: space.gutter, paddingVertical: space[2], textAlign: 'center' },
  question: {
    position: 'absolute',
    left: space[4],
    right: space[4],
    bottom: space[4],
    gap: space[4],
    padding: space[9],
    borderWidth: control.hairline,
    borderRadius: radius.lg,
  },
  answers: { justifyContent: 'flex-end' },
});
