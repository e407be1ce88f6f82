/*
 * Finds what one more line of a chat costs in processor time and in views, for lines with photos
 * against lines of words. Three chats are filled in the database and then opened by turns on one
 * faked phone that stays signed in. The chat with a single line stands for what opening costs
 * anyway: it is taken off the long ones, and the rest is divided by the lines they have more. Each
 * visit ends on home, where the next one begins.
 */
import { type Backend, startBackend } from '../../local/backend';
import { configFor, signIn } from '../../e2e/phone/signIn';
import { loadNativeSide, openApp } from '../../e2e/phone/fake/phone';
import { room } from '../../supabase/tests/kit';
import { builtApp } from '../../tools/builtApp';
import type { Measure } from '../run';
import { byTurns } from '../timing';

const ROUNDS = 5;
const LINES = 100;
/** So long after a chat has come nothing more is drawn of it. */
const SETTLES_MS = 1_500;

/** What each line of a chat costs where the app draws with a phone's own views: the Android bundle, on a faked phone. */
export const measure: Measure = async (add) => {
  await builtApp('android', console.log);
  const backend = await startBackend({ seed: true });
  const phone = openApp(await loadNativeSide(), configFor(backend));
  await signIn(phone);
  const [one, words, photos] = [
    await filled(backend, 1, 0),
    await filled(backend, LINES, 0),
    await filled(backend, LINES, 1),
  ];
  const views = new Map<string, number>();

  /** Opens the chat. Answers for how many ms this process worked meanwhile. */
  const visit = (chat: Chat) => async () => {
    // This is processor time and not time on the clock, so the idle wait for the chat to settle
    // adds next to nothing. The second call gives the difference from the first, in microseconds,
    // hence the division by 1,000.
    const before = process.cpuUsage();
    await phone.follow(`velmora://thread/${chat.id}`);
    await phone.see(chat.last);
    await new Promise((done) => setTimeout(done, SETTLES_MS));
    const { user, system } = process.cpuUsage(before);
    // Counted while the chat is still open, as going back would change what is drawn. Each round
    // overwrites the count of the one before.
    views.set(chat.id, phone.views().length);
    await phone.press(/^Back/);
    await phone.see('Home');
    return (user + system) / 1_000;
  };
  const [start, inWords, inPhotos] = await byTurns(ROUNDS, [visit(one), visit(words), visit(photos)]);
  // If the short chat took 50 views and a long one 545, a line would take 495 / 99 = 5.
  const viewsOf = ({ id }: Chat) => ((views.get(id) ?? 0) - (views.get(one.id) ?? 0)) / (LINES - 1);
  const against = 'with words';
  add({
    name: "A line with a photo, drawn with a phone's views",
    ours: (inPhotos - start) / (LINES - 1),
    against,
    theirs: (inWords - start) / (LINES - 1),
    unit: 'ms',
  });
  add({ name: 'The views that it takes', ours: viewsOf(photos), against, theirs: viewsOf(words), unit: 'views' });
  phone.end();
  await backend.close();
};

type Chat = { id: string; last: string };

/** A chat of Ada's and Noor's lines by turns, of words or each with a photo. */
async function filled({ db }: Backend, count: number, photos: 0 | 1): Promise<Chat> {
  // The order by name puts Ada first, which the destructuring below relies on.
  const named = `select id from profiles where display_name = any('{Ada,Noor}') order by display_name`;
  const [ada, noor] = (await db.query<{ id: string }>(named)).rows;
  if (!ada || !noor) throw new Error('The sample people are gone');
  const { id, member } = await room(db, 'friends', [ada, noor]);
  // Line n is Noor's when n is odd and Ada's when it is even. With 100 lines the first is dated 99
  // minutes back, so the memberships, made just now, are moved to long before that. The closing
  // line names its count and kind, so a visit can't take one chat for another.
  await db.exec(`
    set session_replication_role = replica; -- no triggers
    update memberships set joined_at = '2000-01-01' where constellation_id = '${id}';
    insert into messages (constellation_id, sender_member_id, sender_user_id, kind, body, media_path, created_at)
      select '${id}', m.member::uuid, m.person::uuid, '${photos ? 'photo' : 'text'}', 'Line ' || n,
        case ${photos} when 1 then '${id}/${ada.id}/photo.webp' end, now() - (${count} - n) * interval '1 minute'
      from generate_series(1, ${count}) n join (values
        (0, '${member[ada.id]}', '${ada.id}'), (1, '${member[noor.id]}', '${noor.id}')) m (turn, member, person) on turn = n % 2;
    insert into messages (constellation_id, sender_member_id, sender_user_id, body)
      values ('${id}', '${member[noor.id]}', '${noor.id}', 'The last of ${count}, ${photos}');
    set session_replication_role = origin;
    analyze messages`);
  return { id, last: `The last of ${count}, ${photos}` };
}
