/*
 * Pages for looking at the ring, the row of moments and the home tiles in their different states.
 * A stage supplies the moments, the seen ids and the answers of the backend, while the outbox
 * comes from the stage or from a context around a single row. Nothing is asserted here; each
 * export sets up one situation and renders the real components in it.
 */
import { View } from 'react-native';
import { LookPage } from '@/testing/lookPage';
import { HomeMoments } from '../HomeMoments';
import { MomentsRow } from '../MomentsRow';
import { MomentsStage } from '../moments.fake';
import { MomentOutboxContext } from '../outbox/MomentOutboxContext';
import { outboxWith, wordsOnTheirWay } from '../outbox/outbox.fake';
import { MomentRing } from './MomentRing';

const mine = [{ by: 0, hoursAgo: 1 }];
/**
 * One person shows three moments and the others one each, so a grouped face stands beside single
 * ones. The sentence repeated seven times tries out a long text.
 */
const everyones = [
  ...mine,
  ...[2, 3, 4].map((hoursAgo) => ({ by: 1, hoursAgo })),
  { by: 3, hoursAgo: 5, fields: { text_font: 'hand', text_ground: 'ocean', body: 'The lake was warm. '.repeat(7) } },
  { by: 2, hoursAgo: 6, fields: { text_font: 'strong', text_ground: 'ember' } },
];

/**
 * The counts run from one unbroken ring to 40 segments, where the gaps have to shrink. Every third
 * segment is unlit, beginning with the second: three segments are lit, unlit, lit.
 */
export const Rings = () => (
  <LookPage>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
      {[1, 2, 3, 12, 40].map((count) => (
        <View key={count} style={{ width: 64, height: 64 }}>
          <MomentRing lit={Array.from({ length: count }, (_, index) => index % 3 !== 1)} />
        </View>
      ))}
    </View>
  </LookPage>
);

/**
 * Each row below gets its own outbox, since the nearest context wins over one further out. That
 * lets all four states stand on one page.
 */
const outboxes = [
  outboxWith(),
  outboxWith(wordsOnTheirWay({ state: 'sending' })),
  outboxWith(wordsOnTheirWay({ state: 'failed', why: "Your moment didn't send. Try again." })),
  outboxWith(wordsOnTheirWay({ state: 'refused' })),
];

/** The user's own face, with nothing shown yet, with a moment on its way, and with one that is stuck. */
export const OwnFace = () => (
  <LookPage>
    <MomentsStage>
      {outboxes.map((outbox, index) => (
        <MomentOutboxContext key={index} value={outbox}>
          <MomentsRow />
        </MomentOutboxContext>
      ))}
    </MomentsStage>
  </LookPage>
);
OwnFace.shortNames = /^Your moment wasn't sent$/;

export const Row = () => (
  <LookPage>
    <MomentsStage moments={everyones} seen={[3, 6]}>
      <MomentsRow />
    </MomentsStage>
  </LookPage>
);

/**
 * Rejects with the kind of error that a browser's `fetch` gives when the network fails.
 */
export const RowThatFailed = () => (
  <LookPage>
    <MomentsStage answers={{ sparks: () => Promise.reject(new TypeError('Failed to fetch')) }}>
      <MomentsRow />
    </MomentsStage>
  </LookPage>
);

const empty = { title: 'No moments today', sub: 'Be the first in Sunday walks to share.' };

export const Tiles = () => (
  <LookPage>
    <MomentsStage moments={everyones} seen={[6]} outbox={outboxWith(wordsOnTheirWay())}>
      <HomeMoments circle={null} empty={empty} />
    </MomentsStage>
  </LookPage>
);
/** A moment is named by whose it is. */
Tiles.shortNames = /, \d+h(, new)?$|^Share a moment$/;

/**
 * No moments are passed here, so the tiles meet a failed outbox item on an otherwise bare stage.
 */
export const NoTiles = () => (
  <LookPage>
    <MomentsStage outbox={outboxWith(wordsOnTheirWay({ state: 'failed' }))}>
      <HomeMoments circle={null} empty={empty} />
    </MomentsStage>
  </LookPage>
);

/**
 * The promise never settles, which holds the tiles in their waiting state for as long as the page
 * is open.
 */
export const TilesAwaited = () => (
  <LookPage>
    <MomentsStage answers={{ sparks: () => new Promise(() => {}) }}>
      <HomeMoments circle={null} empty={empty} />
    </MomentsStage>
  </LookPage>
);

export const TilesThatFailed = () => (
  <LookPage>
    <MomentsStage answers={{ sparks: () => Promise.reject(new TypeError('Failed to fetch')) }}>
      <HomeMoments circle={null} empty={empty} />
    </MomentsStage>
  </LookPage>
);
