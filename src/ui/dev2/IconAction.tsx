import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { TileButton } from '../parts/TileButton';
import { accentGround, edged } from './buttonLook';

type Props = {
  label: string;
  onPress?: () => void;
  /** The icon. */
  children: ReactNode;
  primary?: boolean;
  round?: boolean;
  disabled?: boolean;
};

/** An icon on a tile, with its label below. */
export function IconAction({ primary = false, round = false, ...action }: Props) {
  const p = useDev2();
  const ground = primary ? accentGround(p) : edged(p.raised, p.hair.base);
  const well = [styles.tile, round && styles.round, ground];
  return <TileButton {...action} look={{ box: styles.action, well, text: { s: 'chip', color: p.body } }} />;
}

const styles = StyleSheet.create({
  action: { minWidth: 64, gap: 6 },
  tile: { width: 50, height: 50, borderRadius: radius.md },
  /** Larger than the others of its row, around the same middle. */
  round: { width: 56, height: 56, marginVertical: -3, borderRadius: 28 },
});
