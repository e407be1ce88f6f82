/*
 * Joins the two pictures of each emoji to its row in `EMOJI_TABLE` and exports the result by name
 * as `LIVE_EMOJI`. `PICTURES` pairs the moving `.webp` with the still `.png`, `entryOf` merges a
 * pair with its row, and the last statement does so for all the names once, when the module loads.
 * `LiveEmoji` takes its pictures, loop length and spoken word from there. Importing this module
 * brings in the pictures as well, so code that needs only names or words can stay with
 * `emojiTable`.
 */
import type { ImageSourcePropType } from 'react-native';
import calm from '../../../../assets/images/emoji/calm.webp';
import calmStill from '../../../../assets/images/emoji/calm-still.png';
import restless from '../../../../assets/images/emoji/restless.webp';
import restlessStill from '../../../../assets/images/emoji/restless-still.png';
import sensitive from '../../../../assets/images/emoji/sensitive.webp';
import sensitiveStill from '../../../../assets/images/emoji/sensitive-still.png';
import low from '../../../../assets/images/emoji/low.webp';
import lowStill from '../../../../assets/images/emoji/low-still.png';
import tired from '../../../../assets/images/emoji/tired.webp';
import tiredStill from '../../../../assets/images/emoji/tired-still.png';
import excited from '../../../../assets/images/emoji/excited.webp';
import excitedStill from '../../../../assets/images/emoji/excited-still.png';
import stressed from '../../../../assets/images/emoji/stressed.webp';
import stressedStill from '../../../../assets/images/emoji/stressed-still.png';
import happy from '../../../../assets/images/emoji/happy.webp';
import happyStill from '../../../../assets/images/emoji/happy-still.png';
import love from '../../../../assets/images/emoji/love.webp';
import loveStill from '../../../../assets/images/emoji/love-still.png';
import laugh from '../../../../assets/images/emoji/laugh.webp';
import laughStill from '../../../../assets/images/emoji/laugh-still.png';
import wow from '../../../../assets/images/emoji/wow.webp';
import wowStill from '../../../../assets/images/emoji/wow-still.png';
import sad from '../../../../assets/images/emoji/sad.webp';
import sadStill from '../../../../assets/images/emoji/sad-still.png';
import hug from '../../../../assets/images/emoji/hug.webp';
import hugStill from '../../../../assets/images/emoji/hug-still.png';
import gotit from '../../../../assets/images/emoji/gotit.webp';
import gotitStill from '../../../../assets/images/emoji/gotit-still.png';
import fire from '../../../../assets/images/emoji/fire.webp';
import fireStill from '../../../../assets/images/emoji/fire-still.png';
import thanks from '../../../../assets/images/emoji/thanks.webp';
import thanksStill from '../../../../assets/images/emoji/thanks-still.png';
import party from '../../../../assets/images/emoji/party.webp';
import partyStill from '../../../../assets/images/emoji/party-still.png';
import okay from '../../../../assets/images/emoji/okay.webp';
import okayStill from '../../../../assets/images/emoji/okay-still.png';
import homesafe from '../../../../assets/images/emoji/homesafe.webp';
import homesafeStill from '../../../../assets/images/emoji/homesafe-still.png';
import couple from '../../../../assets/images/emoji/couple.webp';
import coupleStill from '../../../../assets/images/emoji/couple-still.png';
import { EMOJI_TABLE, type LiveEmojiKind, LIVE_EMOJI_NAMES, type LiveEmojiName } from './emojiTable';

/**
 * The moving picture comes first and the still one second. Both have the same type, so the
 * compiler would not notice a swapped pair. It does notice a name of the table that has no
 * pictures here, and a name that the table does not have.
 */
const PICTURES: Record<LiveEmojiName, [anim: ImageSourcePropType, still: ImageSourcePropType]> = {
  calm: [calm, calmStill],
  restless: [restless, restlessStill],
  sensitive: [sensitive, sensitiveStill],
  low: [low, lowStill],
  tired: [tired, tiredStill],
  excited: [excited, excitedStill],
  stressed: [stressed, stressedStill],
  happy: [happy, happyStill],
  love: [love, loveStill],
  laugh: [laugh, laughStill],
  wow: [wow, wowStill],
  sad: [sad, sadStill],
  hug: [hug, hugStill],
  gotit: [gotit, gotitStill],
  fire: [fire, fireStill],
  thanks: [thanks, thanksStill],
  party: [party, partyStill],
  okay: [okay, okayStill],
  homesafe: [homesafe, homesafeStill],
  couple: [couple, coupleStill],
};

type LiveEmojiEntry = {
  /**
   * Handed to `LoopingPicture` as its `loop`.
   */
  anim: ImageSourcePropType;
  /**
   * What is seen while nothing plays, as when motion is reduced.
   */
  still: ImageSourcePropType;
  /** How long a loop takes. */
  ms: number;
  /**
   * Comes along from the table; `LiveEmoji` makes no use of it.
   */
  kind: LiveEmojiKind;
  /**
   * Spoken for the emoji unless the caller of `LiveEmoji` passes a label, and printed under the
   * large ones in `LiveEmojiKit`.
   */
  label: string;
};

/**
 * For 'fire' the pair `[fire, fireStill]` and the row with kind 'reaction', 2000 ms and label
 * 'Fire' become one flat entry of five fields.
 */
function entryOf(name: LiveEmojiName): LiveEmojiEntry {
  const [anim, still] = PICTURES[name];
  // The row is spread last, so a column called `anim` or `still` in the table would replace the
  // picture.
  return { anim, still, ...EMOJI_TABLE[name] };
}

/** The app's own moving emoji. */
export const LIVE_EMOJI = Object.fromEntries(LIVE_EMOJI_NAMES.map((name) => [name, entryOf(name)])) as Record<
  LiveEmojiName,
  LiveEmojiEntry
>;
