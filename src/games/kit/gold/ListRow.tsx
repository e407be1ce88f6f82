/*
 * A list row in the gold look: the shared `Row` does the layout, and this supplies spacing, text
 * styles and colours from the theme.
 */
import type { ReactNode } from 'react';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import { Row } from '@/ui/parts/Row';

type Props = {
  icon?: ReactNode;
  title: string;
  detail?: string;
  right?: ReactNode;
  onPress?: () => void;
  /** No line follows it. */
  last?: boolean;
  /** What is said in place of the title and the detail. */
  label?: string;
};

/**
 * `right` and `last` are taken out because they are translated here, into `end` and the width of
 * the bottom border. Icon, title, detail, label and press handler go on to `Row` under their own
 * names.
 */
export function ListRow({ right = null, last = false, ...row }: Props) {
  const { c } = useTheme();
  return (
    <Row
      look={{
        box: {
          gap: space[6],
          paddingVertical: space[6],
          paddingHorizontal: space[8],
          borderBottomWidth: last ? 0 : control.hairline,
          borderColor: c.rule,
        },
        title: [classicText('body'), { color: c['text.primary'] }],
        detail: [classicText('meta'), { color: c['text.muted'] }],
        oneLine: true,
        press: PressScale,
      }}
      end={right}
      {...row}
    />
  );
}
