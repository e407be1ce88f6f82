/*
 * Offers four fixed shortcuts as one row of tiles.
 */
import { IconEnterCode, IconJoin, IconQr, IconScan } from '@/ui/dev2/icons';
import { ActionTiles } from './ActionTiles';
import { opens } from './opens';

/** The doors to other people. */
export function FourTiles() {
  // "My code" and "Enter code" lead to the same page, so the tiles are told apart by label and not
  // by route.
  return (
    <ActionTiles
      tiles={[
        { label: 'My code', icon: IconQr, onPress: opens('/people') },
        { label: 'Scan', icon: IconScan, onPress: opens('/scan') },
        { label: 'Enter code', icon: IconEnterCode, onPress: opens('/people') },
        { label: 'Join', icon: IconJoin, onPress: opens('/join') },
      ]}
    />
  );
}
