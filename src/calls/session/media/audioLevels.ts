/*
 * Reads from the statistics of a connection how loud its two sides are. Each side is looked for
 * first in the entries browsers give now, then in the older `track` entries, and every level is
 * brought to the range from 0 to 1.
 */
import { type Fields, fieldsOf, looseNumber } from '@/backend/models/fields';
import type { Statistics } from '@/platform/sound/webrtc.types';

const LOUDEST = 32_767; // some phones count in 16 bits

function levelOf({ audioLevel }: Fields): number | null {
  const level = looseNumber(audioLevel);
  if (level === null || level < 0) return null;
  // Exactly 1 counts as full loudness, not as 16 bits. So 16,383.5 becomes 0.5, and 40,000 is
  // capped at 1.
  return level > 1 ? Math.min(1, level / LOUDEST) : level;
}

/** How loud a connection's two sides are, from 0 to 1; null where it doesn't say. */
export function audioLevels(statistics: Statistics): { remote: number | null; local: number | null } {
  const entries: Fields[] = [];
  statistics.forEach((entry) => entries.push(fieldsOf(entry)));
  const firstOf = (isWanted: (entry: Fields) => boolean) => {
    for (const entry of entries) {
      // An entry of the right kind without a usable level doesn't end the search.
      const level = isWanted(entry) ? levelOf(entry) : null;
      if (level !== null) return level;
    }
    return null;
  };
  const isTrack = ({ type, kind }: Fields) => type === 'track' && kind === 'audio';
  return {
    remote:
      firstOf(({ type, kind, mediaType }) => type === 'inbound-rtp' && (kind === 'audio' || mediaType === 'audio')) ??
      firstOf((entry) => isTrack(entry) && entry.remoteSource === true),
    local:
      firstOf(({ type, kind }) => type === 'media-source' && kind === 'audio') ??
      firstOf((entry) => isTrack(entry) && entry.remoteSource !== true),
  };
}
