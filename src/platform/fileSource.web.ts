import { useEffect, useState } from 'react';
import { type MediaAddress, mediaAddress } from './browser/mediaAddress';
import type { UseFileSource } from './fileSource.types';
import type { VideoSource } from './video.types';

export const useFileSource: UseFileSource = (source) => {
  const [shown, setShown] = useState<{ wanted: string; uri: string } | null>(null);
  // As text, because a caller may put the same source together anew each time it draws.
  const wanted = source && (source.headers || source.uri.startsWith('file:')) ? JSON.stringify(source) : null;
  useEffect(() => {
    if (!wanted) return;
    const { uri, headers }: VideoSource = JSON.parse(wanted);
    let ready: MediaAddress | null = null;
    let left = false;
    mediaAddress(uri, headers).then(
      (address) => {
        if (left) return address.release();
        ready = address;
        setShown({ wanted, uri: address.url });
      },
      () => left || setShown({ wanted, uri }), // the image then fails by itself, as on the phone
    );
    return () => {
      left = true;
      ready?.release();
    };
  }, [wanted]);
  if (!wanted) return source;
  return shown?.wanted === wanted ? { uri: shown.uri } : null;
};
