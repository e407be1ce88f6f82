/*
 * Scenes for looking at the plan cards, the form and the banner with made-up data. `planned` makes
 * rows as the backend would send them, and `Schedule` sets either the form or the whole schedule
 * in the room's theme. The exports differ in the answers and names they pass in, with a long name
 * to show how the texts wrap.
 */
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';
import { PeopleStage } from '@/circles/people/people.fake';
import { RoomScreen } from '@/couples/kit/RoomScreen';
import { RoomStage } from '@/couples/kit/RoomStage';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { CouplesRoom } from '@/design/theme/stages';
import { idOf, ME } from '@/testing/signedIn';
import { BannerPanel } from '../banner/BannerPanel';
import { PlanForm } from './PlanForm';
import { WatchSchedule } from './WatchSchedule';

const LONG = 'Maximiliana Fernandes da Silva';
const nothing = () => {};
const noor = idOf(2);

/**
 * The defaults make a proposal of the partner that waits for the user. `fields` is spread last, so
 * a scene names only what differs.
 */
const planned = (n: number, inHours: number, fields: object) => ({
  id: idOf(n),
  constellation_id: idOf(11),
  created_by: noor,
  starts_at: new Date(Date.now() + inHours * 3_600_000).toISOString(),
  kind: 'watch',
  ring_everyone: true,
  weekly: false,
  invitees: [],
  status: 'proposed',
  turn_of: ME,
  ...fields,
});

type Answers = ComponentProps<typeof PeopleStage>['answers'];

/**
 * With `form` the PlanForm stands alone and its callbacks do nothing, so no reading decides
 * whether it shows. Otherwise WatchSchedule reads its plans from `answers`.
 */
const Schedule = ({
  answers,
  partner = 'Noor',
  form = false,
}: {
  answers?: Answers;
  partner?: string;
  form?: boolean;
}) => (
  <PeopleStage answers={answers}>
    <Dev2Scope variant="room" shared="garnet">
      <RoomStage shared="garnet">
        <CouplesRoom shared="garnet" watch>
          <RoomScreen>
            <ScrollView contentContainerStyle={{ padding: 22 }}>
              {form ? (
                <PlanForm roomId="room" partner={partner} told={null} onTold={nothing} onSent={async () => {}} />
              ) : (
                <WatchSchedule
                  roomId="room"
                  me={ME}
                  partner={partner}
                  nameOf={(id) => (id === ME ? 'You' : partner)}
                  onOpen={nothing}
                />
              )}
            </ScrollView>
          </RoomScreen>
        </CouplesRoom>
      </RoomStage>
    </Dev2Scope>
  </PeopleStage>
);

export const Cards = () => (
  <Schedule
    partner={LONG}
    answers={{
      // A function, so the start times count from the moment of the reading. In order: a proposal
      // to answer, a weekly one that waits for the partner, an agreed evening of the user's own,
      // and an agreed one that began 36 seconds earlier (-0.01 hours).
      room_plans: () => [
        planned(1, 26, {}),
        planned(2, 50, { created_by: ME, turn_of: noor, weekly: true }),
        planned(3, 80, { created_by: ME, status: 'accepted', turn_of: null }),
        planned(4, -0.01, { status: 'accepted', turn_of: null }),
      ],
    }}
  />
);
export const NothingPlanned = () => <Schedule />;
export const Form = () => <Schedule form partner={LONG} />;
export const Banner = () => (
  <BannerPanel
    banner={{ roomId: 'room', name: LONG, title: 'A very long title of a film about the sea', key: 'a', until: 0 }}
    onJoin={nothing}
    onDismiss={nothing}
  />
);
