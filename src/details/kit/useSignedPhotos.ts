import { useEffect, useState } from 'react';
import { signMedia } from '@/backend/media/signedAddresses';

type Signed = Readonly<Record<string, string | null>>;
const NONE: Signed = {};

/** The addresses of these files by their storage paths, null where there is none. A path that is new is signed alone. */
export function useSignedPhotos(paths: readonly string[]): Signed {
  const [signed, setSigned] = useState(NONE);
  const key = paths.join('|');
  useEffect(() => {
    let isCurrent = true;
    async function sign() {
      const wanted = key === '' ? [] : key.split('|');
      const answers = await Promise.all(wanted.map((path) => signMedia('media', path)));
      const found = answers.map((answer, index) => [wanted[index], typeof answer === 'object' ? answer.url : null]);
      if (isCurrent) setSigned(Object.fromEntries(found));
    }
    void sign();
    return () => void (isCurrent = false);
  }, [key]);
  return signed;
}
