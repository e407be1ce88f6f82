import { PeopleStage } from '@/circles/people/people.fake';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { BackTarget } from '@/ui/back';
import { SubHeader } from '../../kit/headers';
import { RoomBody, RoomScreen } from '../../kit/RoomScreen';
import { RoomStage } from '../../kit/RoomStage';
import { SecretBubble } from './SecretBubble';
import { SecretComposer } from './SecretComposer';
import { SecretNote } from './SecretNote';

const LONG = 'If the boat is late, wait at the lighthouse; the keeper knows, and there is tea. '.repeat(3).trim();

export const SecretChat = () => (
  <PeopleStage>
    <Dev2Scope variant="room" shared="garnet">
      <RoomStage shared="garnet">
        <BackTarget value={() => {}}>
          <RoomScreen>
            <SubHeader title="Secret chat" subtitle="Only on this phone" />
            <RoomBody gap={10}>
              <SecretNote>End-to-end encrypted. No timer is set.</SecretNote>
              <SecretBubble mine body="The key is under the fern" meta="8:05" />
              <SecretBubble mine={false} body={LONG} meta="20:15" />
              <SecretBubble mine body={'x'.repeat(60)} />
              <SecretBubble mine body="Eight then" meta="Not sent. Tap to try again" onRetry={() => {}} />
              <SecretNote>{`${LONG.slice(0, 79)} set disappearing messages to 5 seconds.`}</SecretNote>
            </RoomBody>
            <SecretComposer placeholder="Write a secret message" maxLength={2000} onSend={() => {}} />
          </RoomScreen>
        </BackTarget>
      </RoomStage>
    </Dev2Scope>
  </PeopleStage>
);

SecretChat.closeInks = /^#b0828b on #4a1c25$/; // the weakest ink of the dark couples room, on a card
