import { openAccountStorage } from '@/backend/data/accountStorage';
import { fieldsIn, listOf } from '@/backend/models/fields';
import { createTurns } from '@/turns';

const keyOf = (roomId: string) => `velmora.couple.firstAnswers.${roomId}`;
/** A partner who hasn't answered after so many more never will. */
const MOST = 200;
const inTurn = createTurns();

const stored = async ({ read }: ReturnType<typeof openAccountStorage>, roomId: string): Promise<string[]> =>
  listOf(fieldsIn(await read(keyOf(roomId))).rounds).filter((round) => typeof round === 'string');

/** The rounds that the user has answered on this phone without having seen the partner's answer. Never fails. */
export function firstAnswers(roomId: string): Promise<ReadonlySet<string>> {
  const storage = openAccountStorage();
  return inTurn(async () => new Set(await stored(storage, roomId).catch(() => [])));
}

/** Notes that the user has answered a round and waits for the partner's answer, or that they have seen it. Never fails. */
export function noteFirstAnswer(roomId: string, round: string, isWaiting: boolean): Promise<void> {
  const storage = openAccountStorage();
  return inTurn(async () => {
    const others = (await stored(storage, roomId)).filter((each) => each !== round);
    const rounds = isWaiting ? [...others, round].slice(-MOST) : others;
    await storage.write(keyOf(roomId), JSON.stringify({ rounds }));
  }).catch(() => {});
}
