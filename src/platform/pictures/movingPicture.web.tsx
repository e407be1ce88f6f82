/*
 * Draws a picture in the browser and keeps those with a key in the file store, so that a new
 * address for the same key costs no new download. The key or the plain uri first becomes an
 * address, which useFileSource turns into something an image element can load. The still picture
 * lies in the same box until that has loaded. A module-wide count of wipes ties fetching to
 * forgetting: a download that was under way during a wipe isn't stored.
 */
import { type CSSProperties, type SyntheticEvent, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { knownAddress } from '../browser/fileAddresses';
import { blobAt, CACHE, putBlob, removeAt } from '../browser/fileStore';
import { mediaAddress } from '../browser/mediaAddress';
import { useFileSource } from '../files/fileSource.web';
import type { ForgetPictures, MovingPictureProps } from './movingPicture.types';

export function MovingPicture({ uri, cacheKey, still, fit = 'cover', onLoad, onError, style }: MovingPictureProps) {
  const address = useKept(uri, cacheKey);
  const source = useFileSource(address ? { uri: address } : null)?.uri;
  // Only a stored file has to be opened first. Any other still address goes to the image as it is.
  const keptStill = useFileSource(still?.startsWith('file:') ? { uri: still } : null)?.uri;
  const first = still?.startsWith('file:') ? keptStill : still;
  const [loaded, setLoaded] = useState<string>();
  // Holds the source that loaded, not a yes or no, so another source counts as not loaded without
  // a reset. The failed one works the same way.
  const isLoaded = source !== undefined && loaded === source;
  const [failed, setFailed] = useState<string>();
  function load({ currentTarget: { naturalWidth: width, naturalHeight: height } }: SyntheticEvent<HTMLImageElement>) {
    // Only the still picture depends on this, so without one another render is spared.
    if (still) setLoaded(source);
    onLoad?.({ width, height });
  }
  function fail() {
    setFailed(source);
    onError?.();
  }
  const look: CSSProperties = { position: 'absolute', width: '100%', height: '100%', objectFit: fit };
  return (
    <View style={[styles.box, style]}>
      {first && !isLoaded && <img src={first} alt="" style={look} />}
      {source && (
        <img
          src={source}
          alt=""
          draggable={false}
          onLoad={load}
          onError={fail}
          // A browser draws a sign of its own for what it couldn't load.
          style={{ ...look, visibility: failed === source ? 'hidden' : undefined }}
        />
      )}
    </View>
  );
}

const PICTURES = `${CACHE}pictures/`;

let wipes = 0;

export const forgetPictures: ForgetPictures = () => {
  // Counted before the removal begins, so that a download which ends during it already sees the
  // change.
  wipes += 1;
  return removeAt(PICTURES);
};

/** The browser's own cache goes by address. Answers where the picture with this key is kept, once it is. */
function useKept(uri: string | null, key: string | undefined): string | null {
  // A picture whose address is known already shows in the first render, without an empty box
  // before it.
  const [shown, setShown] = useState(() =>
    key && knownAddress(PICTURES + key) ? { key, address: PICTURES + key } : null,
  );
  // After a change of key the old picture must not show under the new one.
  const known = key && shown?.key === key ? shown.address : null;
  useEffect(() => {
    // Once the picture is known a newer uri starts nothing, so an address that changes by the hour
    // is fetched once.
    if (!key || known) return;
    let left = false;
    keep(key, uri).then(
      (address) => left || setShown({ key, address }),
      () => left || !uri || setShown({ key, address: uri }), // an image may show what a script can't read
    );
    return () => void (left = true);
  }, [uri, key, known]);
  return key ? known : uri;
}

async function keep(key: string, uri: string | null): Promise<string> {
  const file = PICTURES + key;
  const wipesBefore = wipes;
  try {
    // Opened only to learn whether the file is there, and let go at once. A failure means that it
    // has to be fetched.
    (await mediaAddress(file)).release();
  } catch (error) {
    if (!uri) throw error;
    const picture = await blobAt(uri);
    // Throwing leads the caller to show the uri itself, with nothing stored.
    if (wipes !== wipesBefore) throw new Error('Its account has left this browser meanwhile.');
    await putBlob(file, picture);
  }
  return file;
}

const styles = StyleSheet.create({ box: { overflow: 'hidden' } });
