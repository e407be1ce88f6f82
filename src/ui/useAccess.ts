import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { Access } from '@/platform/device/access.types';
import { onFrontChange } from '@/platform/background/foreground';
import { permissions } from '@/platform/device/permissions';
import type { Permission } from '@/platform/device/permissions.types';

/** Whether the app may use something; null until that is known. It is looked up again on each return to the app. */
export function useAccess(to: Permission) {
  const [access, setAccess] = useState<Access | null>(null);
  useEffect(() => {
    // Only asking tells whether the system would ask again, so that stays for as long as nothing else has changed.
    const show = (now: Access) => setAccess((known) => (known?.granted === now.granted ? known : now));
    const look = () => void permissions.read(to).then(show, reported(`${to}.permission`));
    look();
    return onFrontChange((inFront) => inFront && look());
  }, [to]);

  async function ask(): Promise<Access | null> {
    try {
      const answer = await permissions.ask(to);
      setAccess(answer);
      return answer;
    } catch (error) {
      reported(`${to}.permission`)(error);
      return null;
    }
  }
  return { access, ask };
}
