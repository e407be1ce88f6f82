import type { ComponentProps } from 'react';
import { PlayFrame } from '@/games/party/page/PlayFrame';
import { TT_ROUNDS } from './ttRules';

type Props = Omit<ComponentProps<typeof PlayFrame>, 'at' | 'pill' | 'atLabel' | 'middle'> & {
  /** The round, from 0. */
  at: number;
  /** The seconds left to pick; null while the picks show. */
  left: number | null;
};

export function TtPlayFrame({ at, left, ...frame }: Props) {
  const clock = `0:0${Math.min(5, left ?? 0)}`;
  return (
    <PlayFrame
      {...frame}
      middle={`${Math.min(at + 1, TT_ROUNDS)} of ${TT_ROUNDS}`}
      at={clock}
      atLabel={left === null ? 'Revealed' : `${clock} left`}
      pill
    />
  );
}
