import { useEffect, useRef, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { clampTime, stepTime } from '@/expressions/playback';
import { useSpeed } from '@/expressions/voice/useSpeed';
import type { VideoPlayer } from '@/platform/pictures/video.types';

/** Seeking costs a player more than the finger's every move is worth. */
const SEEK_EVERY_MS = 120;
/** This near to its end a video begins anew, in seconds. */
const AT_END = 0.25;

const NOTHING = { position: 0, duration: 0, playing: false };

/** What the player says of itself. One that is on its way out can't say anything. */
function factsOf(player: VideoPlayer) {
  try {
    return { position: player.position, duration: player.duration, playing: player.playing };
  } catch {
    return null;
  }
}

function attempt(action: () => void) {
  try {
    action();
  } catch {
    // The player has gone meanwhile, or takes no such wish.
  }
}

/** What the controls show of a player, and all that they do with it. A drag gives fractions of the track. */
export function useVideoControls(player: VideoPlayer) {
  const [facts, setFacts] = useState(() => factsOf(player) ?? NOTHING);
  const [scrub, setScrub] = useState<number | null>(null);
  const [speed, setSpeed] = useSpeed('video');
  const drag = useRef({ was: false, last: 0 });
  const { position, duration, playing } = facts;

  useEffect(() => {
    const read = () => setFacts((last) => factsOf(player) ?? last);
    return player.listen({
      onStatus: read,
      onTime: (time) => setFacts((last) => ({ ...last, position: time })),
      onPlaying: (on) => setFacts((last) => ({ ...last, playing: on })),
    });
  }, [player]);

  useEffect(() => {
    try {
      player.setRate(speed);
    } catch (error) {
      report(error, 'video.rate');
    }
  }, [player, speed]);

  const seek = (time: number) => void player.seek(time).catch(reported('video.seek'));

  /** Goes there and shows it at once: a resting player reports no new place. */
  function goTo(time: number) {
    seek(time);
    setFacts((last) => ({ ...last, position: time }));
  }

  return {
    duration,
    playing,
    speed,
    setSpeed,
    isScrubbing: scrub !== null,
    time: scrub === null ? position : clampTime(scrub * duration, duration),
    begin(fraction: number) {
      drag.current = { was: factsOf(player)?.playing ?? false, last: Date.now() };
      attempt(() => player.pause());
      attempt(() => player.setScrubbing(true));
      setScrub(fraction);
      seek(fraction * duration);
    },
    move(fraction: number) {
      setScrub(fraction);
      if (Date.now() - drag.current.last < SEEK_EVERY_MS) return;
      drag.current.last = Date.now();
      seek(fraction * duration);
    },
    end(fraction: number) {
      goTo(fraction * duration);
      setScrub(null);
      attempt(() => player.setScrubbing(false));
      if (drag.current.was) attempt(() => player.play());
    },
    step: (seconds: number) => goTo(stepTime(position, seconds, duration)),
    async toggle() {
      try {
        if (player.playing) return player.pause();
        if (duration > 0 && player.position >= duration - AT_END) await player.seek(0);
        player.play();
      } catch (error) {
        report(error, 'video.toggle');
      }
    },
  };
}
