import { useEffect, useState } from 'react';
import { knownAddress } from '../browser/fileAddresses';
import { type MediaAddress, mediaAddress } from '../browser/mediaAddress';
import { isLight, weigh } from '../browser/weighedPictures';
import type { UseFileSource } from './fileSource.types';
import type { VideoSource } from '../pictures/video.types';

export const useFileSource: UseFileSource = (source) => {
  // As text, because a caller may put the same source together anew each time it draws.
  const wanted = source && JSON.stringify(source);
  const [shown, setShown] = useState<{ wanted: string; uri: string | null } | null>(null);
  useEffect(() => {
    if (!wanted) return;
    const { uri, headers }: VideoSource = JSON.parse(wanted);
    let ready: MediaAddress | null = null;
    let left = false;
    const show = (address: string | null) =>
      left || setShown((now) => (now?.wanted === wanted && now.uri === address ? now : { wanted, uri: address }));
    mediaAddress(uri, headers).then(
      async (address) => {
        if (left) return address.release();
        ready = address;
        show((await weigh(address.url, uri)) ? address.url : null);
      },
      () => show(uri), // the image then fails by itself, as on the phone
    );
    return () => {
      left = true;
      ready?.release();
    };
  }, [wanted]);
  const uri = shown && shown.wanted === wanted ? shown.uri : source && readyAddress(source);
  return uri ? { uri } : null;
};

/** An address that is known at once, as of a picture that was shown before. */
function readyAddress({ uri, headers }: VideoSource): string | null {
  const address = headers ? null : uri.startsWith('file:') ? knownAddress(uri) : uri;
  return address && isLight(address) ? address : null;
}
