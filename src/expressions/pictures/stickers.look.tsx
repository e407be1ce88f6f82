/*
 * Lays out every sticker of every pack at one size, wrapping into rows, and adds "moon" of "sky"
 * by hand at the end.
 */
import { View } from 'react-native';
import { STICKER_PACKS } from '../stickerPacks';
import { PackArt } from './PackArt';

export const Packs = () => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', padding: 8 }}>
    {STICKER_PACKS.flatMap(({ id, stickers }) =>
      stickers.map((sticker) => <PackArt key={`${id}/${sticker.id}`} pack={id} id={sticker.id} size={92} />),
    )}
    <PackArt pack="sky" id="moon" size={92} />
  </View>
);
