import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { Access } from '@/platform/access.types';
import { onFrontChange } from '@/platform/foreground';
import { permissions } from '@/platform/permissions';

/** Whether the camera may be used; null until that is known. It is looked up again on each return to the app. */
export function useCameraAccess() {
  const [access, setAccess] = useState<Access | null>(null);
  useEffect(() => {
    // Only asking tells whether the system would ask again, so that stays for as long as nothing else has changed.
    const show = (now: Access) => setAccess((known) => (known?.granted === now.granted ? known : now));
    const look = () => void permissions.read('camera').then(show, reported('scan.permission'));
    look();
    return onFrontChange((inFront) => inFront && look());
  }, []);
  const ask = () => permissions.ask('camera').then(setAccess, reported('scan.permission'));
  return { access, ask };
}
