import { createPhone, createServer, seeded } from '@/couples/secret/service/phones.fake';
import type { Measure } from '../run';
import { byTurns, lengthOf } from '../timing';

const ROUNDS = 60;
const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
const ada = { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' };
const noor = { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' };

/** A chat of so many lines. Answers how long one more takes until all that the screen shows is there. */
async function filled(count: number) {
  const server = createServer();
  const random = seeded(count);
  const [hers, theirs] = [createPhone(ada.userId, server, random), createPhone(noor.userId, server, random)];
  await theirs.service.prepare(noor.userId, ROOM, ada);
  await hers.service.prepare(ada.userId, ROOM, noor);
  await theirs.service.prepare(noor.userId, ROOM, ada);
  async function write(text: string) {
    await theirs.service.write(noor.userId, ROOM, { text, ttl: 0 });
    await theirs.service.sendWritten(noor.userId, ROOM, ada);
  }
  async function take() {
    await hers.service.receive(ada.userId, ROOM, noor);
    return hers.service.readChat(ada.userId, ROOM);
  }
  for (let n = 1; n <= count; n++) {
    await write(`Line ${n}`);
    if (n % 100 === 0) await take();
  }
  return async () => {
    await write('One more');
    return lengthOf(take);
  };
}

/** That a long secret chat takes in a text as fast as a short one, though all its lines are sealed. */
export const measure: Measure = async (add) => {
  const [long, short] = await byTurns(ROUNDS, [await filled(10_000), await filled(200)]);
  const name = 'A secret text that comes into a chat of 10,000';
  add({ name, ours: long, against: 'into one of 200, as many as are shown', theirs: short, unit: 'ms' });
};
