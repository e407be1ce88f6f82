import type { Ref } from 'react';
import type { Opened } from '../room/watchRoom';
import { FilePlayer } from './FilePlayer';
import { PagePlayer } from './PagePlayer';
import type { PageEvents, PlayerEvents, PlayerHandle } from './player';
import { YouTubePlayer } from './YouTubePlayer';

type Props = {
  ref: Ref<PlayerHandle>;
  opened: Opened;
  events: PlayerEvents & PageEvents;
};

/** Plays what is open, filling its box. Shows nothing while that is being checked, or waits for the user's consent. */
export function ItemPlayer({ ref, opened, events }: Props) {
  const { key, start, show } = opened;
  const common = { ref, start, events };
  switch (show.kind) {
    case 'youtube':
      return <YouTubePlayer key={key} {...common} videoId={show.videoId} />;
    case 'file':
      return <FilePlayer key={key} {...common} url={show.play.url} />;
    case 'page':
      return <PagePlayer key={key} {...common} url={show.url} />;
    case 'consent':
    case 'checking':
      return null;
  }
}
