import { DText } from '@/design/type/DText';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';

export function AyoPanel({ game }: TablePanelProps) {
  return game.status === 'open' ? null : <DText>The board isn’t there yet.</DText>;
}
