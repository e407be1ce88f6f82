import { report } from '@/backend/client/report';
import { createOwnedStore, currentStay } from '@/backend/data/owner';
import { openDatabase } from '@/platform/kept/database';
import { randomBytes, uuid } from '@/platform/kept/random';
import { secrets } from '@/platform/kept/secrets';
import { secretBackend } from './secretBackend';
import { createSecretService, type SecretService } from './secretService';

/** Each stay has its own: the keys and the database of the one before went with the sign-out. */
const ofStay = createOwnedStore(() => {
  const { isHere } = currentStay();
  return createSecretService({
    backend: secretBackend,
    secrets,
    openDatabase,
    random: { randomBytes, uuid },
    now: () => Date.now(), // the phone's own clock, by which texts also go while it is offline
    isHere,
    report,
  });
});

/** The secret chat of whoever is signed in. It brings the ciphers along, so only the chat's own screens load it. */
export const secretService = (): SecretService => ofStay.get();
