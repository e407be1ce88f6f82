/*
 * Shows the moment viewer in a range of fixed situations, one exported component for each. Each
 * passes made-up moments or answers to MomentsStage, which wraps the real viewer, so the states
 * can be looked at without a backend.
 */
import type { ComponentProps } from 'react';
import { MomentStage } from '@/design/theme/stages';
import { momentId, MomentsStage } from '../moments.fake';
import { MomentViewer } from './MomentViewer';

type Props = Omit<ComponentProps<typeof MomentsStage>, 'children'> & { opened?: number };

const Viewer = ({ opened = 2, ...stage }: Props) => (
  <MomentStage>
    <MomentsStage {...stage}>
      <MomentViewer openedId={momentId(opened)} />
    </MomentsStage>
  </MomentStage>
);

/**
 * The given fields are spread last, so they replace the defaults: the failed photo changes only
 * media_path.
 */
const picture = (fields: object = {}) => ({
  kind: 'photo',
  body: '',
  caption: 'Look who came along, and in this weather, too',
  media_path: 'photo.jpg',
  ...fields,
});
/**
 * The sentence has 30 characters with its space, so five make 150, and the cut to 140 ends in the
 * middle of a word.
 */
const long = {
  body: 'Next time you all come along! '.repeat(5).slice(0, 140),
  text_font: 'hand',
  text_ground: 'ocean',
};

export const Words = () => <Viewer moments={[1, 2, 3].map((hoursAgo) => ({ by: 3, hoursAgo, fields: long }))} />;
/** The author's name leads to them, and stands over the moment's age. */
Words.shortNames = /^(Open .+|You)$/;
export const Own = () => <Viewer moments={[{ by: 0, hoursAgo: 2 }]} />;
export const Photo = () => <Viewer moments={[{ by: 1, hoursAgo: 2, fields: picture() }]} />;
export const PhotoWithCaption = () => (
  <Viewer moments={[{ by: 1, hoursAgo: 2, fields: picture({ caption_x: 0.4, caption_y: 0.3 }) }]} />
);
export const PhotoThatFailed = () => (
  <Viewer moments={[{ by: 1, hoursAgo: 2, fields: picture({ media_path: 'gone.jpg' }) }]} />
);
export const Ended = () => <Viewer />;
/**
 * Rejects with the kind of error that fetch raises when a request can't reach the network.
 */
export const Failed = () => <Viewer answers={{ sparks: () => Promise.reject(new TypeError('Failed to fetch')) }} />;
