import { type ComponentProps, useState } from 'react';
import { setOwner } from '@/backend/data/owner';
import { addresses } from '@/backend/media/signedAddresses';
import { PeopleStage } from '@/circles/people/people.fake';
import { circleOf, idOf, ME } from '@/testing/signedIn';
import { photo } from './compose/composer.fake';
import { MomentOutboxContext } from './outbox/MomentOutboxContext';
import { outboxWith } from './outbox/outbox.fake';

const HOUR = 3_600_000;

const circle = circleOf(1, 'Sunday walks');

/** Whoever shows something: their place among the circle's members is their number. */
const NAMES = ['Ines', 'Noor', 'Sam', 'Maximiliana Fernandes da Silva'];
const TONES = ['gold', 'sage', 'sand', 'rose'];

type Shown = { by: number; hoursAgo: number; fields?: Record<string, unknown> };

/** A few words as the backend tells of them, unless told otherwise. Its id is made of its age. */
export const moment = ({ by, hoursAgo, fields }: Shown) => ({
  id: momentId(hoursAgo),
  constellation_id: circle.id,
  author_member: idOf(100 + by),
  kind: 'text',
  body: `${NAMES[by]}, ${hoursAgo} hours ago`,
  created_at: new Date(Date.now() - hoursAgo * HOUR).toISOString(),
  expires_at: new Date(Date.now() + (24 - hoursAgo) * HOUR).toISOString(),
  ...fields,
});

export const momentId = (hoursAgo: number): string => idOf(1_000 + hoursAgo);

type Props = ComponentProps<typeof PeopleStage> & {
  /** Newest first. */
  moments?: readonly Shown[];
  /** How many hours ago those were shown that the user has looked at. */
  seen?: readonly number[];
  outbox?: ReturnType<typeof outboxWith>;
};

/** Ines, who shares a circle with three others, and what they show each other. There is a picture at photo.jpg. */
export function MomentsStage({ moments = [], seen = [], outbox, answers, children, ...stage }: Props) {
  const [held] = useState(() => {
    setOwner(null); // forgets what the stage before has shown
    setOwner(ME);
    addresses.get().signed.set('moments/photo.jpg', { url: photo.uri, until: Date.now() + HOUR / 2 });
    return outbox ?? outboxWith();
  });
  const told = {
    sparks: () => moments.map(moment),
    spark_views: () => seen.map((hoursAgo) => ({ spark_id: momentId(hoursAgo) })),
    memberships: () =>
      NAMES.map((name, index) => ({
        id: idOf(100 + index),
        constellation_id: circle.id,
        user_id: index === 0 ? ME : idOf(200 + index),
        profiles: { display_name: name, hex_tone: TONES[index] },
      })),
    moment_seen_count: () => [{ seen: 1, total: 2 }],
    ...answers,
  };
  return (
    <PeopleStage rooms={[circle]} answers={told} {...stage}>
      <MomentOutboxContext value={held}>{children}</MomentOutboxContext>
    </PeopleStage>
  );
}
