import { useEffect, useState } from 'react';
import { blobAt } from './browser/fileStore';
import type { UseFileSource } from './fileSource.types';

export const useFileSource: UseFileSource = (address) => {
  const [shown, setShown] = useState<{ address: string; source: string } | null>(null);
  const own = address?.startsWith('file:') ? address : null;
  useEffect(() => {
    if (!own) return;
    let source: string | null = null;
    let left = false;
    blobAt(own).then(
      (blob) => {
        if (left) return;
        source = URL.createObjectURL(blob);
        setShown({ address: own, source });
      },
      () => undefined, // a missing file shows as nothing, as on the phone
    );
    return () => {
      left = true;
      if (source) URL.revokeObjectURL(source);
    };
  }, [own]);
  if (!own) return address;
  return shown?.address === own ? shown.source : null;
};
