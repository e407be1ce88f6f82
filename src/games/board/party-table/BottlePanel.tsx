import { DText } from '@/design/type/DText';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';

export function BottlePanel({ game }: TablePanelProps) {
  return game.status === 'open' ? null : <DText>The bottle isn’t there yet.</DText>;
}
