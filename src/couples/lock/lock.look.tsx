/*
 * Sets up views of the lock to look at: the lock screen in two room colours, and the forgotten-PIN
 * part below the dots. Room wraps each in the stage and theme they need.
 */
import { type ReactNode } from 'react';
import { PeopleStage } from '@/circles/people/people.fake';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { BackTarget } from '@/ui/back';
import { RoomStage } from '../kit/RoomStage';
import type { LockConfig } from './lockDevice';
import { Forgotten, LockScreen } from './LockScreen';
import { PinDots } from './PinPad';

const record = { v: 1, salt: '', iterations: 1000, hash: '', length: 4 } as const;
const config: LockConfig = { user: 'ada', record, bio: false };

/**
 * The colour goes to the scope and the stage alike, so both match.
 */
const Room = ({ shared = 'garnet', children }: { shared?: string; children: ReactNode }) => (
  <PeopleStage>
    <Dev2Scope variant="room" shared={shared}>
      <RoomStage shared={shared}>
        <BackTarget value={() => {}}>{children}</BackTarget>
      </RoomStage>
    </Dev2Scope>
  </PeopleStage>
);

export const Locked = () => (
  <Room>
    <LockScreen config={config} />
  </Room>
);

export const LockedInOcean = () => (
  <Room shared="ocean">
    <LockScreen config={config} />
  </Room>
);

/**
 * The dots stand for typing, with 2 of 6 filled, for checking, and for an error after clearing.
 */
export const ForgottenPin = () => (
  <Room>
    <PinDots count={2} of={6} />
    <PinDots count={4} of={4} checking />
    <PinDots count={0} of={4} error />
    <Forgotten onKeep={() => {}} />
  </Room>
);
