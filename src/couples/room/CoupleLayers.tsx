import type { ReactNode } from 'react';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { BackChain, BackTarget, useBackChain, useHardwareBack } from '@/ui/back';
import { RoomStage } from '../kit/RoomStage';
import { CouplesLockGate } from '../lock/CouplesLockGate';
import { useCouple } from './CoupleContext';
import { CoupleProvider } from './CoupleProvider';

type Props = {
  /** Where back leads when nothing inside takes it. */
  onExit: () => void;
  children: ReactNode;
};

/** What stands around the couple's screens: their way back, the couple, the room's colours and its lock. */
export function CoupleLayers({ onExit, children }: Props) {
  const { chain, inner } = useBackChain();
  const back = () => void (inner() || onExit());
  useHardwareBack(() => {
    back();
    return true;
  });
  return (
    <BackChain value={chain}>
      <BackTarget value={back}>
        <CoupleProvider>
          <RoomColours>
            <CouplesLockGate>{children}</CouplesLockGate>
          </RoomColours>
        </CoupleProvider>
      </BackTarget>
    </BackChain>
  );
}

function RoomColours({ children }: { children: ReactNode }) {
  const { accent } = useCouple();
  return (
    <Dev2Scope variant="room" shared={accent}>
      <RoomStage shared={accent}>{children}</RoomStage>
    </Dev2Scope>
  );
}
