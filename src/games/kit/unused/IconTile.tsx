/*
 * Draws the glyph of a game on a square tile with rounded corners. With on, the tile is gold and
 * the glyph takes the page's colour; otherwise the tile is sunken and the glyph gold.
 */
import { View } from 'react-native';
import type { GameKind } from '@/backend/models/game';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius } from '@/design/tokens/sizes';
import { GameGlyph } from '../glyphs/GameGlyph';

export function IconTile({ kind, size = 38, on = false }: { kind: GameKind; size?: number; on?: boolean }) {
  const { c } = useTheme();
  const tile = {
    width: size,
    height: size,
    borderRadius: radius.md,
    backgroundColor: c[on ? 'gold' : 'bg.sunken'],
    alignItems: 'center',
    justifyContent: 'center',
  } as const;
  // The glyph grows with the tile: 38 * 0.45 is 17.1, so it is drawn at 17.
  return (
    <View style={tile}>
      <GameGlyph kind={kind} size={Math.round(size * 0.45)} color={c[on ? 'bg.page' : 'gold.text']} />
    </View>
  );
}
