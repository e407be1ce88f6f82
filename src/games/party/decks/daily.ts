/*
 * Picks one question a day for a couple without storing anything. coupleDay turns a moment into a
 * day that does not depend on the device's time zone, and dailyFor hashes that day together with
 * the room to choose from the list. Two devices that pass the same room and day therefore agree
 * without asking each other. msToNextCoupleDay tells how long the day still lasts; it moves the
 * clock by the same hour as coupleDay, and the two must stay in step.
 */
import { type DayKey, keyOf } from '@/dayKey';
import { hashOf } from '@/hash';
import type { Prompt } from './coupleDecks';

/** Questions to each other. Their order decides which falls on which day. */
export const DAILY: readonly Prompt[] = [
  { id: 'd01', text: "What made you smile today that you haven't told me about yet?" },
  { id: 'd02', text: 'Which small habit of mine would you miss the most?' },
  { id: 'd03', text: 'What is a song that always makes you think of us?' },
  { id: 'd04', text: 'When did you first know that this was something real?' },
  { id: 'd05', text: 'What would our perfect lazy Sunday look like?' },
  { id: 'd06', text: 'Which meal would you happily eat with me every week?' },
  { id: 'd07', text: 'What did you want to be when you were ten years old?' },
  { id: 'd08', text: 'What is something new you would like us to learn together?' },
  { id: 'd09', text: 'Which of our days together would you live again?' },
  { id: 'd10', text: 'What can I do this week that would make yours easier?' },
  { id: 'd11', text: 'What is the bravest thing you have ever done?' },
  { id: 'd12', text: 'Which place feels most like home to you, and why?' },
  { id: 'd13', text: 'What were you thinking the first time we met?' },
  { id: 'd14', text: 'What is one thing about me that surprised you?' },
  { id: 'd15', text: 'Which family tradition would you like us to keep?' },
  { id: 'd16', text: 'What do you do when you miss me the most?' },
  { id: 'd17', text: 'Where should we wake up a year from today?' },
  { id: 'd18', text: 'What is the kindest thing a stranger has done for you?' },
  { id: 'd19', text: 'Which film could you watch with me again and again?' },
  { id: 'd20', text: 'What has been the best part of your week so far?' },
  { id: 'd21', text: 'What are you proud of that nobody ever asks about?' },
  { id: 'd22', text: 'Which smell takes you straight back to your childhood?' },
  { id: 'd23', text: 'What would you cook for me if you had the whole day?' },
  { id: 'd24', text: 'What is a worry you have been carrying on your own?' },
  { id: 'd25', text: 'Which photo of us is your favourite, and why that one?' },
  { id: 'd26', text: 'What makes you feel most loved on an ordinary day?' },
  { id: 'd27', text: 'What would you do with a whole free day and no phone?' },
  { id: 'd28', text: 'Which friend of mine do you understand the best?' },
  { id: 'd29', text: 'What is the best advice anybody ever gave you?' },
  { id: 'd30', text: 'What should we celebrate more often than we do?' },
  { id: 'd31', text: 'Which book, film or song changed how you see things?' },
  { id: 'd32', text: 'What did you learn about love from your parents?' },
  { id: 'd33', text: 'What is something you have forgiven but not forgotten?' },
  { id: 'd34', text: 'Where were you happiest before you knew me?' },
  { id: 'd35', text: 'What could I ask you about more often?' },
  { id: 'd36', text: 'Which of your dreams have you never said out loud?' },
  { id: 'd37', text: 'What is the funniest thing that has happened to us?' },
  { id: 'd38', text: 'How do you like to be comforted after a bad day?' },
  { id: 'd39', text: 'What would you tell yourself from five years ago?' },
  { id: 'd40', text: 'Which little thing could we do every single day?' },
  { id: 'd41', text: 'What is the best present you have ever been given?' },
  { id: 'd42', text: 'Which season suits the two of us best, and why?' },
  { id: 'd43', text: 'What do you hope never changes between us?' },
  { id: 'd44', text: 'What is one thing you would like us to do less?' },
  { id: 'd45', text: 'Which teacher do you still think about, and why?' },
  { id: 'd46', text: 'Which three things would you save from a burning house?' },
  { id: 'd47', text: 'When do you feel closest to me, even from far away?' },
  { id: 'd48', text: 'What is a rule you love to break now and then?' },
  { id: 'd49', text: 'Which of my stories could you tell by heart?' },
  { id: 'd50', text: 'What would you like to be better at by next year?' },
  { id: 'd51', text: 'What does a good argument between us look like?' },
  { id: 'd52', text: 'Which place from your past would you like to show me?' },
  { id: 'd53', text: 'What is the last thing that made you cry, good or bad?' },
  { id: 'd54', text: 'What are you looking forward to the most right now?' },
  { id: 'd55', text: 'Which sound do you love to fall asleep to?' },
  { id: 'd56', text: 'What would our life look like with half the things?' },
  { id: 'd57', text: "What is something we do that other couples don't?" },
  { id: 'd58', text: 'Which day of this month should be only ours?' },
  { id: 'd59', text: 'What have we got through together that made us stronger?' },
  { id: 'd60', text: 'What would you like to thank me for today?' },
];

/**
 * Serves both as the unit for a day and as the shift that makes the couple's day begin an hour
 * before midnight UTC.
 */
const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** The day that both partners are in, wherever they are: it begins at 23:00 UTC. */
export function coupleDay(date: Date): DayKey {
  // Moving the time an hour ahead lets the plain UTC date do the work. 22:59:59.999 on 1 March
  // becomes 23:59:59.999 and stays on 1 March, while 23:00 becomes midnight and counts as 2 March.
  const then = new Date(date.getTime() + HOUR_MS);
  // Only the UTC getters give both partners the same day; the local ones would follow each
  // device's time zone. Months count from 0 in a Date, hence the + 1.
  return keyOf({ y: then.getUTCFullYear(), m: then.getUTCMonth() + 1, d: then.getUTCDate() });
}

/**
 * The remainder is the time since the couple's day began, as days in epoch time are all equally
 * long. At 23:30 UTC the shifted clock reads 00:30, so 1,800,000 ms are gone and 84,600,000 are
 * left. On the boundary itself the remainder is 0 and the answer is a full day, not 0, so a timer
 * set with it does not fire at once.
 */
export const msToNextCoupleDay = (date: Date): number => DAY_MS - ((date.getTime() + HOUR_MS) % DAY_MS);

/** The question of the day, the same for both partners. */
export function dailyFor(roomId: string, day: DayKey): Prompt {
  // The remainder keeps the index inside the list, provided that the hash is a whole number and
  // not negative. With 60 questions a hash of 125 gives index 5, which is d06. With 61 it would
  // give index 3, d04, so adding or removing a question changes what most days ask, even days
  // already past. Nothing remembers earlier days, so a question can come back before the others
  // have had their turn.
  return DAILY[hashOf(`${roomId}:${day}`) % DAILY.length] as Prompt;
}
