/*
 * Draws the home tab's parts with made-up people, one page for each exported component. Everything
 * is written out here: the people who stand around the user come from one list, the presses do
 * nothing, and no page reads a store or the backend. The pages share only that list and the empty
 * handler, so each can be drawn alone and in whatever order.
 */
import { View } from 'react-native';
import { LookPage } from '@/testing/lookPage';
import { Banner } from './Banner';
import { HomeCodeCard } from './HomeCodeCard';
import { MomentsEmpty } from './MomentsEmpty';
import { MomentTile } from './MomentTile';
import { PresenceCard } from './PresenceCard';
import { RingField } from './RingField';
import { StatStrip } from './StatStrip';

const nothing = () => {};

const names = ['Tomás', 'Noor', 'Maximiliana', 'Sam', 'Ada', 'Ben', 'Cleo', 'Dan'];
const tones = ['rose', 'sand', 'gold', 'ink', 'sage'] as const;
/**
 * Eight people take five tones in turn, so the sixth begins again at rose. Distances grow by 1.7
 * km a step: the first stands at 0, Sam at 5.1 but with a label that tells only the pause, and the
 * last at 11.9, past the 10 km ring.
 */
const around = names.map((letter, i) => ({
  id: letter,
  letter,
  tone: tones[i % tones.length] ?? 'sage',
  uri: null,
  km: i * 1.7,
  label: i === 3 ? 'Sam, paused' : `${letter} · ${(i * 1.7).toFixed(1)} km`,
  paused: i === 3,
}));

export const RingFieldOfEight = () => (
  <LookPage>
    <RingField me={{ letter: 'Ines', uri: null }} people={around} />
  </LookPage>
);

export const RingFieldOfNobody = () => (
  <LookPage>
    <RingField me={{ letter: 'Ines', uri: null }} people={[]} />
  </LookPage>
);

export const PresenceCards = () => (
  <LookPage>
    <PresenceCard
      name="Noor"
      letter="Noor"
      tone="sand"
      feeling="buzzing"
      feelingLabel="excited"
      line="At the gym in Graça"
      km="3"
      battery={{ level: 0.09, low: true, label: '9% battery' }}
      live
      onMessage={nothing}
      onCheckIn={nothing}
    />
    <PresenceCard name="Maximiliana Fernandes da Silva" letter="M" tone="gold" feeling="tender" km="12" />
    <PresenceCard name="Sam" letter="Sam" tone="ink" paused pausedLine="Location paused" />
    <StatStrip
      cells={[
        { value: '4', label: 'sharing', accent: true },
        { value: '1', label: 'paused' },
        { value: '12', label: 'moments this week' },
      ]}
    />
    <Banner kicker="In 10 minutes" title="Call with the people who walk on Sunday mornings" onAction={nothing} />
  </LookPage>
);

/**
 * Each size gets a row of its own: somebody's unseen moment, the user's tile without one, and the
 * tile that shares.
 */
export const Moments = () => (
  <LookPage>
    {[false, true].map((small) => (
      <View key={String(small)} style={{ flexDirection: 'row', gap: 12 }}>
        <MomentTile small={small} name="Noor" letter="Noor" tone="sand" ago="5m" text="The sea is warm today!" unseen />
        <MomentTile small={small} name="You" />
        <MomentTile small={small} share onPress={nothing} />
      </View>
    ))}
    <MomentsEmpty title="No moments today" sub="Be the first in Family to share." onShare={nothing} />
    <HomeCodeCard
      code={{ text: 'WXMQ7PR4', link: 'https://velmora.example/c/WXMQ7PR4' }}
      onShare={nothing}
      onCopy={nothing}
    />
  </LookPage>
);
/** A moment is named by whose it is. */
Moments.shortNames = /^(Noor, 5m, new|Share a moment)$/;
