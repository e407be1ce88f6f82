import { useEffect, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { onFrontChange } from '@/platform/background/foreground';
import { type PermissionGrants, readGrants } from '@/platform/device/permissionGrants';
import { createStore, useStore } from '@/store';

/** What the phone allows, read again whenever the user comes back to the app. Null until it is known. */
export function useGrants() {
  const [{ grants, refresh }] = useState(createGrants);
  useEffect(() => {
    void refresh();
    return onFrontChange((isInFront) => isInFront && void refresh());
  }, [refresh]);

  /** Asks the user for something, and reads what has become of it. */
  async function ask(request: () => Promise<unknown>) {
    await request().catch(reported('grants.ask'));
    await refresh();
  }
  return { grants: useStore(grants), ask };
}

function createGrants() {
  const grants = createStore<PermissionGrants | null>(null);
  let [begun, shown] = [0, 0];
  async function refresh() {
    const mine = ++begun;
    try {
      const read = await readGrants();
      if (mine < shown) return; // a slow answer must not undo a newer one
      shown = mine;
      grants.set(read);
    } catch (error) {
      report(error, 'grants.read');
    }
  }
  return { grants, refresh };
}
