import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { useStore } from '@/store';
import { addresses, type Bucket, heldAddress, signedUrl } from './signedAddresses';

/** The address of a private picture for an image to show; null until it is known, and when it can't be had. */
export function usePhoto(bucket: Bucket, path: string | null | undefined): string | null {
  const account = useStore(addresses);
  const first = () => ({ bucket, path, account, url: heldAddress(bucket, path)?.url ?? null });
  const [shown, setShown] = useState(first);
  if (shown.bucket !== bucket || shown.path !== path) setShown(first);
  useEffect(() => {
    if (!path || shown.url) return;
    let left = false;
    const release = eachTimeOnline(async () => {
      const url = await signedUrl(bucket, path);
      if (url && !left) setShown({ bucket, path, account, url });
    });
    return () => {
      left = true;
      release();
    };
  }, [bucket, path]);
  return shown.account === account ? shown.url : null; // what one account was shown, the next never sees
}
