/*
 * Stands a real composer under `MediaView` without camera, network or crop module. The calls it
 * depends on answer with fixed values or do nothing, and `set` drives it through its public
 * methods before the first drawing.
 */
import { useState } from 'react';
import { MomentStage } from '@/design/theme/stages';
import { createAudienceLoader } from '../audience/audienceLoader';
import { type Composer, createComposer } from './composer';
import type { MomentKind } from './composerState';
import { MediaView } from './MediaView';

const nothing = () => {};

const stripes = `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="1200"><pattern id="a" width="90" height="90"
  patternUnits="userSpaceOnUse"><path fill="#475" d="M0 0h45v90H0z"/></pattern><path fill="#253" d="M0 0h900v1200H0z"/>
  <path fill="url(#a)" d="M0 0h900v1200H0z"/></svg>`;
/** Upright, in stripes. */
export const photo = { uri: `data:image/svg+xml,${encodeURIComponent(stripes)}`, width: 900, height: 1_200 };

type Props = { kind: MomentKind; set: (composer: Composer) => void; canCut?: boolean };

/** What is made of a photo or a video, with a composer that shares nothing. `set` brings it to where it shall stand. */
export function MediaStage({ kind, set, canCut = true }: Props) {
  // The initializer runs once, so later renders keep the same composer and what was done to it.
  // `set` has to do its work synchronously to be seen in the first render.
  const [composer] = useState(() => {
    const made = createComposer(kind, {
      people: createAudienceLoader(async () => ({ rooms: [], blocked: [], tones: new Map() })),
      canCut,
      cropPhoto: async () => photo,
      // This promise stays pending, so a cut that has begun remains at work.
      cropVideo: () => new Promise(nothing),
      cancelVideoCrop: async () => {},
      dropVideo: async () => {},
      share: nothing,
      leave: nothing,
    });
    // A photo or video composer begins with the camera open. It is closed before `set`, which may
    // open something else.
    made.close();
    set(made);
    return made;
  });
  return (
    <MomentStage>
      <MediaView composer={composer} canCut={canCut} audience="The people who walk on Sundays" onClose={nothing} />
    </MomentStage>
  );
}

/** Nothing in it can be played. */
export const film = { kind: 'video', uri: 'data:video/mp4,', width: 720, height: 1_280 } as const;
