import type { TablePanelProps } from '@/games/sessions/live/gameProps';

/** What the one in turn can do. Nothing, until there are cards. */
export function TruthOrDareActions(_props: Pick<TablePanelProps, 'game' | 'me' | 'busy' | 'act'>) {
  return null;
}
