/*
 * Draws one row with a switch, whose label joins the visible label and the hint, so the hint can
 * be read out though it is drawn nowhere.
 */
import { XToggle } from '@/details/kit/controls';
import { GlassRow, RowIcon } from '@/details/kit/rows';
import type { GlyphName } from '@/details/kit/XGlyph';

type Props = {
  glyph: GlyphName;
  label: string;
  /** Said, and not shown. */
  hint: string;
  value: boolean;
  onChange: (value: boolean) => void;
  last?: boolean;
};

export const SwitchRow = ({ glyph, label, hint, value, onChange, last }: Props) => (
  <GlassRow
    icon={<RowIcon name={glyph} />}
    label={label}
    right={<XToggle label={`${label}. ${hint}`} value={value} onChange={onChange} />}
    last={last}
  />
);
