/*
 * Shows the four story pages with fixed people and lines, without a game or a server behind them.
 * The lines below feed both the chain and the finished story, so a change to them shows on both.
 * Only the form fields hold state; the other presses do nothing.
 */
import { type ReactNode, useState } from 'react';
import { TriviaScope } from '@/games/kit/look/gameLook';
import { eight, idOf, me, nameOf, nothing } from '../page/people.fake';
import { ScChain } from './ScChain';
import { chainOf, rowsOf, SC_GENRES, SC_MAX, type ScLine } from './scRules';
import { ScSetup } from './ScSetup';
import { ScStory } from './ScStory';
import { ScWrite } from './ScWrite';

/**
 * The pages read their colours through useTrivia, so each one is wrapped in the same group scope
 * that the running game uses.
 */
const Group = ({ children }: { children: ReactNode }) => <TriviaScope mode="group">{children}</TriviaScope>;
const players = eight.map(({ userId }) => userId);
/**
 * Three lengths, to show how the cards wrap. Even the longest stays below SC_MAX, as a line from a
 * real writer would.
 */
const bodies = [
  'The lighthouse had been dark for nine years when somebody rang its bell.',
  'Nobody in the village owned a boat any more, except for the baker, and she denied it.',
  'She denied it very loudly, and with flour on her hands, while the bell went on and on and the tide came in over the road.',
];
/**
 * Numbered from 1, as the rules count them. Every text is present, so nothing is hidden here and
 * the story page shows all three.
 */
const lines: ScLine[] = bodies.map((body, i) => ({ n: i + 1, userId: idOf(i + 1), body }));

/**
 * The genre and the line can be changed, while the error stays up all the time, so the form is
 * seen together with its message. Genres count from 1, so the 2 it starts with is Horror.
 */
export const Setup = () => {
  const [genre, setGenre] = useState(2);
  const [line, setLine] = useState('');
  return (
    <Group>
      <ScSetup
        genres={SC_GENRES}
        genre={genre}
        onGenre={setGenre}
        line={line}
        onLine={setLine}
        max={SC_MAX}
        lengthLine="6 lines or more · one at a time"
        onBack={nothing}
        onStart={nothing}
        busy={false}
        error="The story didn't open. Try again."
      />
    </Group>
  );
};
/**
 * The text starts empty, so the add pill is at rest until something is typed. Two hidden lines
 * draw two of the three bars, and with a null status the clock takes its place above the pill.
 */
export const Writing = () => {
  const [line, setLine] = useState('');
  return (
    <Group>
      <ScWrite
        frame={{ at: 'Line 4 of 8', onLeave: nothing, leaving: '', right: null, strip: null }}
        hidden={2}
        before={{ person: { userId: idOf(4), name: nameOf(idOf(4)) }, body: bodies[2] ?? '' }}
        me={me}
        line={line}
        onLine={setLine}
        onAdd={nothing}
        sending={false}
        status={null}
        clock="2 h left"
      />
    </Group>
  );
};
/**
 * The board asks for 8 lines and puts the writer in seat 5. The three written lines and the one
 * being written leave four places, which chainOf fills from the seats after that one, marking the
 * eighth as the last. The closing 0 stands for no nudge, but rowsOf doesn't look at it, so the
 * nudge label is given by hand.
 */
export const Chain = () => (
  <Group>
    <ScChain
      head="The chain so far"
      sub="The whole story opens when the last line is in."
      rows={rowsOf(chainOf(players, [2, 8, 0, 5, 0], lines, idOf(4)), me, nameOf, '2 h left').map((row) => ({
        ...row,
        person: { userId: row.userId, name: nameOf(row.userId) },
      }))}
      me={me}
      onBack={nothing}
      nudge="Nudge Bartholomew van der Berg"
      onNudge={nothing}
      right={null}
      strip={null}
    />
  </Group>
);
/**
 * The kicker is written by hand and not counted from the lines, so it has to be changed along with
 * them. With posted false and onPost given, the page is seen as it is before the story is posted.
 */
export const Story = () => (
  <Group>
    <ScStory
      kicker="Horror · 3 authors"
      title="The full story"
      lines={lines.map(({ userId, body }) => ({ person: { userId, name: nameOf(userId) }, body: body ?? '' }))}
      isRead
      me={me}
      onPost={nothing}
      posted={false}
      onSequel={nothing}
      onDone={nothing}
      busy={false}
      error={null}
    />
  </Group>
);
