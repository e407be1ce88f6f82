/*
 * Sets up `InvitePage` and `CodeHero` in their various states, to be looked at. The page gets its
 * states from outside, through the route's id, the rooms and the backend's answers that
 * `PeopleStage` is given. `CodeHero` takes its state as plain props.
 */
import type { ComponentProps } from 'react';
import { circleOf } from '@/testing/signedIn';
import { Page } from '@/ui/classic/Page';
import { Opened } from '../opened.fake';
import { PeopleStage } from '../people/people.fake';
import { CodeHero } from '../unused/CodeHero';
import { InvitePage } from './InvitePage';

const family = { ...circleOf(1, 'Family'), isAdmin: true };
/**
 * The long name tries how the heading and the texts around it wrap.
 */
const walkers = { ...circleOf(2, 'The people who walk on Sunday mornings, whatever the weather'), isAdmin: true };
/**
 * Not marked as run by the user, which `NotAnAdmin` relies on.
 */
const choir = circleOf(3, 'Choir');

type Stage = Omit<ComponentProps<typeof PeopleStage>, 'children'>;

/**
 * A null id renders the page outside `Opened`, so it gets no id from there. Passing `lists`
 * empties the rooms, as they count as not known then.
 */
function opened(id: string | null, answers: Stage['answers'] = {}, lists?: Stage['lists']) {
  const page = <InvitePage />;
  const rooms = lists ? [] : [family, walkers, choir];
  return (
    <PeopleStage rooms={rooms} answers={answers} lists={lists}>
      {id === null ? page : <Opened by={{ id }}>{page}</Opened>}
    </PeopleStage>
  );
}

/**
 * Worked out at each request, so the countdown starts near 10:00 whenever the page is opened.
 */
const inTenMinutes = () => new Date(Date.now() + 600_000).toISOString();
/**
 * A promise that never settles holds the page in its loading state.
 */
const never = () => new Promise(() => {});
const fails = () => {
  throw new TypeError('Failed to fetch');
};
const code = { constellation_code: () => 'WM8Q0W', join_codes: () => [{ expires_at: inTenMinutes() }] };

export const Invite = () => opened(family.id, code);
export const LongName = () => opened(walkers.id, code);
export const Loading = () => opened(family.id, { constellation_code: never });
export const Failed = () => opened(family.id, { constellation_code: fails });
export const NotAnAdmin = () => opened(choir.id);
export const Choose = () => opened(null);
export const RoomsLoading = () => opened(family.id, {}, 'loading');
export const RoomsFailed = () => opened(family.id, {}, 'failed');

/**
 * Fixed when the module loads, unlike `inTenMinutes`: the countdown starts at 9:00 (540 s) and
 * goes on from there.
 */
const shown = { code: 'WM8Q0W', until: Date.now() + 540_000, loading: false, error: null, circleName: 'Family' };
const none = { ...shown, code: null, until: null };
/**
 * In order: a code with an end, one without, loading, none, and an error. Props after the spread
 * override it, as `until={null}` does.
 */
export const Classic = () => (
  <Page gap={14}>
    <CodeHero {...shown} />
    <CodeHero {...shown} until={null} side />
    <CodeHero {...none} loading />
    <CodeHero {...none} />
    <CodeHero {...none} error="We couldn't load the invite code. Try again in a moment." side />
  </Page>
);
