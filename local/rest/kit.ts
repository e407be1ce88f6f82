import { hostServices } from '../kit';
import type { Service } from '../service';
import { createRest } from './service';
import { ADA, BEN, TEST_SCHEMA } from './testSchema';

export type Host = Awaited<ReturnType<typeof hostRest>>;

/** The service alone, over the schema of the tests, as two people and a stranger meet it. */
export async function hostRest() {
  let rest: Service | undefined;
  const host = await hostServices((ground) => ({ 'rest/v1': (rest = createRest(ground)) }), {
    schema: TEST_SCHEMA,
    settings: { api: { schemas: ['public', 'lab'], maxRows: 5000 } },
  });
  if (!rest) throw new Error('the service was not made');
  const ada = host.person(ADA).client;

  return {
    db: host.db,
    rest,
    settings: host.ground.settings,
    url: `${host.url}/rest/v1`,
    tokenOf: host.tokenOf,
    /** What goes with a request that no client makes. */
    headersOf: (id: string) => ({
      apikey: host.ground.anonKey,
      Authorization: `Bearer ${host.tokenOf(id)}`,
      'Accept-Profile': 'lab',
      'Content-Profile': 'lab',
    }),
    ada: ada.schema('lab'),
    ben: host.person(BEN).client.schema('lab'),
    stranger: host.clientOf().schema('lab'),
    elsewhere: ada.schema('auth'),
    close: host.close,
  };
}
