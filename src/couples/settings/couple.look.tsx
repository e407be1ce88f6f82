import type { ReactNode } from 'react';
import { connectionWith, PeopleStage } from '@/circles/people/people.fake';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { BackTarget } from '@/ui/back';
import { RoomStage } from '../kit/RoomStage';
import { Memories } from '../memories/Memories';
import { NewMemoryScreen } from '../memories/NewMemoryScreen';
import { PartnerScreen } from '../partner/PartnerScreen';
import { AnswerForm } from '../rounds/AnswerForm';
import { CoupleProvider } from '../room/CoupleProvider';
import { CoupleInfoScreen } from './CoupleInfoScreen';
import { CoupleSettingsScreen } from './CoupleSettingsScreen';
import { RoomBody, RoomScreen } from '../kit/RoomScreen';

const us = circleOf(1, 'Us', 'couple');
const person = { hex_tone: 'sage', role: 'member' };
const long = 'Maximiliana Fernandes da Silva';
const date = { label: null, month: 2, day: 14, year: 2019 };
const memory = { kind: 'note', author: ME, body: 'It rained all day.', media_path: null };
const plan = { kind: 'place', title: 'See the sea before the summer is over', added_by: ME, on_date: null };

const answers = {
  constellation_members: () => [
    { ...person, member_id: us.memberId, user_id: ME, display_name: 'Ines', is_self: true },
    { ...person, member_id: idOf(102), user_id: idOf(2), display_name: long, is_self: false },
  ],
  couple_dates: () => [
    { ...date, id: 'a', kind: 'together' },
    { ...date, id: 'b', kind: 'other', label: 'The first trip that the two of us went on', year: null },
  ],
  couple_status: () => ({ status: 'relationship' }),
  couple_memories: () => [
    { ...memory, id: 'a', title: 'The old house by the lake', happened_on: '2026-08-01' },
    { ...memory, id: 'b', title: 'Moved in', happened_on: '2025-03-05' },
    { ...memory, id: 'c', title: 'Her first film', happened_on: '2025-03-04' },
  ],
  couple_plans: () => [{ ...plan, id: 'p', created_at: '2026-08-03T12:00:00Z' }],
};

const Room = ({ shared = 'garnet', children }: { shared?: string; children: ReactNode }) => (
  <PeopleStage rooms={[us]} answers={answers}>
    <Dev2Scope variant="room" shared={shared}>
      <RoomStage shared={shared}>
        <BackTarget value={() => {}}>
          <CoupleProvider>{children}</CoupleProvider>
        </BackTarget>
      </RoomStage>
    </Dev2Scope>
  </PeopleStage>
);

export const Info = () => (
  <Room>
    <CoupleInfoScreen />
  </Room>
);

export const Settings = () => (
  <Room shared="ocean">
    <CoupleSettingsScreen />
  </Room>
);

export const MemoriesPlace = () => (
  <Room>
    <RoomScreen>
      <Memories />
    </RoomScreen>
  </Room>
);

export const NewMemory = () => (
  <Room>
    <NewMemoryScreen />
  </Room>
);

export const Partner = () => (
  <PeopleStage connections={[connectionWith('Noor'), connectionWith(long)]}>
    <BackTarget value={() => {}}>
      <PartnerScreen />
    </BackTarget>
  </PeopleStage>
);

const pair = { roomId: us.id, me: ME, myName: 'Ines', partnerName: 'Noor' };
const form = { pair, lines: null, busy: false, onSend: () => {} };

export const Answers = () => (
  <Room>
    <RoomScreen>
      <RoomBody gap={22}>
        <AnswerForm
          {...form}
          round={{ round: '', prompt: 'r10', deck: 'rather' }}
          note="Noor picked one. Pick yours to see."
        />
        <AnswerForm {...form} round={{ round: '', prompt: 'truths', deck: 'truths', subject: ME }} />
      </RoomBody>
    </RoomScreen>
  </Room>
);
