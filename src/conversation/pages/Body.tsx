import type { ReactNode } from 'react';
import { FormScroll } from '@/design/scroll/FormScroll';
import { space } from '@/design/tokens/sizes';

type Props = {
  children?: ReactNode;
  gap?: number;
  /** What stays free at the end. */
  bottom?: number;
};

/** What a form's screen holds under its header. */
export function Body({ children, gap = space[8], bottom = 130 }: Props) {
  return (
    <FormScroll
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ padding: space.gutter, paddingBottom: bottom, gap }}
    >
      {children}
    </FormScroll>
  );
}
