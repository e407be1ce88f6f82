import { reported } from '@/backend/client/report';
import { createListeners } from '@/listeners';

const farewells = createListeners<[], Promise<void>>();

/** Does what has to be done in somebody's name before their sign-out ends it, until released. */
export const beforeSignOut = farewells.add;

/** Never fails. */
export async function sayFarewells(): Promise<void> {
  await Promise.all(farewells.tell().map((farewell) => farewell.catch(reported('auth.farewell'))));
}
