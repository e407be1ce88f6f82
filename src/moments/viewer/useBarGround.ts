import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import type { Spark } from '../spark';

/** What stands over a picture needs a ground of its own. */
export function useBarGround({ kind }: Pick<Spark, 'kind'>) {
  const { c } = useTheme();
  return kind !== 'text' && { backgroundColor: alpha(c['bg.page'], 0.45) };
}
