import { useEffect, useState } from 'react';
import { type ImageSourcePropType, View } from 'react-native';
import type { LoopingPictureProps } from './loopingPicture.types';
import { MovingPicture } from './movingPicture';

export function LoopingPicture({ loop, still, play, size, label }: LoopingPictureProps) {
  const playing = usePlayAddress(addressOf(loop), play);
  return (
    <View role={label === undefined ? undefined : 'img'} aria-label={label}>
      <MovingPicture
        uri={play === null ? null : playing}
        still={addressOf(still)}
        fit="contain"
        style={{ width: size, height: size }}
      />
    </View>
  );
}

/** An import answers the address alone in a browser. */
const addressOf = (file: ImageSourcePropType) => file as string;

const files = new Map<string, Promise<Blob>>();

function fetched(address: string): Promise<Blob> {
  const known = files.get(address);
  if (known) return known;
  const file = fetch(address).then((answer) =>
    answer.ok ? answer.blob() : Promise.reject(new Error(answer.statusText)),
  );
  files.set(address, file);
  file.catch(() => files.delete(address));
  return file;
}

/**
 * An address for each play. A browser lets all pictures with one address run in step, so that one that comes later
 * would begin in the middle.
 */
function usePlayAddress(file: string, play: number | null): string | null {
  const [ready, setReady] = useState<{ play: number; address: string } | null>(null);
  useEffect(() => {
    if (play === null) return;
    let release: (() => void) | null = () => {};
    fetched(file).then(
      (blob) => {
        if (!release) return;
        const address = URL.createObjectURL(blob);
        release = () => URL.revokeObjectURL(address);
        setReady({ play, address });
      },
      () => {}, // the still picture stays
    );
    return () => {
      release?.();
      release = null;
    };
  }, [file, play]);
  return ready?.play === play ? ready.address : null;
}
