import { DText } from '@/design/type/DText';
import type { TablePanelProps } from '@/games/sessions/live/gameProps';

export function TruthOrDarePanel({ game }: TablePanelProps) {
  return game.status === 'active' ? <DText>The cards aren’t there yet.</DText> : null;
}
