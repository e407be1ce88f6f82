import { useEffect, useState } from 'react';
import { knownAddress } from '../browser/fileAddresses';
import { type MediaAddress, mediaAddress } from '../browser/mediaAddress';
import type { UseFileSource } from './fileSource.types';
import type { VideoSource } from '../pictures/video.types';

export const useFileSource: UseFileSource = (source) => {
  // As text, because a caller may put the same source together anew each time it draws.
  const wanted = source && (source.headers || source.uri.startsWith('file:')) ? JSON.stringify(source) : null;
  const [shown, setShown] = useState(() => {
    const uri = source && !source.headers && knownAddress(source.uri);
    return uri && wanted ? { wanted, uri } : null;
  });
  useEffect(() => {
    if (!wanted) return;
    const { uri, headers }: VideoSource = JSON.parse(wanted);
    let ready: MediaAddress | null = null;
    let left = false;
    mediaAddress(uri, headers).then(
      (address) => {
        if (left) return address.release();
        ready = address;
        setShown((now) => (now?.wanted === wanted && now.uri === address.url ? now : { wanted, uri: address.url }));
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
