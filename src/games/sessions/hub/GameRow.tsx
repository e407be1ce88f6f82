import type { ReactNode } from 'react';
import { accentInk } from '@/couples/kit/couplesInk';
import { RoomTag } from '@/couples/kit/RoomChip';
import { RoomRow } from '@/couples/kit/rows';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Icon } from '@/ui/icon';

type RowProps = {
  icon: Icon;
  title: string;
  detail?: string;
  /** A few words in the accent, before the chevron. */
  tag?: string;
  /** Stands in place of the tag and the chevron. */
  right?: ReactNode;
  onPress?: () => void;
  last?: boolean;
};

/** A question or a game in the lists of the couple's room. */
export function GameRow({ icon: Glyph, tag, right, ...row }: RowProps) {
  return (
    <RoomRow
      {...row}
      icon={<Glyph size={18} color={accentInk(useDev2())} />}
      right={right ?? (tag ? <RoomTag accent label={tag} /> : undefined)}
      accessibilityLabel={right ? undefined : [row.title, row.detail, tag].filter(Boolean).join('. ')}
    />
  );
}
