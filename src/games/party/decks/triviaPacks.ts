/*
 * Holds the fixed trivia questions as plain data: six packs of ten, and a table that pairs each
 * pack with a filter of the question bank. A pack's id ties the two together: packOf looks a pack
 * up by it, and gamePackTitle goes the other way, from a filter through the table to a title.
 * ownTen splits a found pack into questions and answers, and questionCount adds the sixty to the
 * other decks. List and table have to be changed together, since the table's keys are plain
 * strings that the compiler doesn't match with the ids.
 */
import type { TriviaFilter } from '@/games/content/triviaFilter';

/** A question with four options, and which of them is right, counted from 0. */
type PackQuestion = {
  /**
   * Two letters for the pack and a number within it, such as tg01 to tg10 for general. The
   * prefixes differ from pack to pack (tf is screen, tx is food, tt is travel), so no id comes
   * twice among the sixty. The type is a plain string, so a copied entry that keeps its old id
   * still compiles. ownTen leaves the id out of what it returns; from there on a question and its
   * answer are tied only by standing at the same place in two lists.
   */
  id: string;
  /**
   * The wording, which ownTen copies next to the options and apart from the answer. Scoring
   * doesn't read it: isRight compares two positions, so a question can be reworded on its own as
   * long as the option at answer is still the right one. Turning tg03 from closest to the Sun into
   * farthest from it, say, would leave Mercury marked as right, and no type would notice. The unit
   * belongs in here where the options are bare numbers: tf05 asks for frames a second and offers
   * '24'.
   */
  q: string;
  /**
   * Exactly four, since the tuple type turns down a literal with three or five. Their order
   * carries meaning, because answer is a position and not a text: in tg01 '1,440' stands last, at
   * 3, and moving it to the front without setting answer to 0 would make '2,400' the right one.
   * The readonly type keeps code from sorting or shuffling them in place, which matters as ownTen
   * hands on this very array and not a copy: a change there would reach the pack itself for as
   * long as the app runs.
   */
  options: readonly [string, string, string, string];
  /**
   * From 0 to 3, though the type is any number, so a 4 would compile and leave the question with
   * no right option. 0 is a full answer, as in tg04 where 'Six' comes first, so a test for a
   * missing one must compare with null or undefined and not go by truthiness. Take tg02 with
   * answer 1, 'Green': for somebody who picks 2, isRight gives false, and rowState gives 'right'
   * for row 1, 'wrong' for row 2 and 'faded' for rows 0 and 3.
   */
  answer: number;
};
/**
 * The id has to be unique, as packOf takes the first that matches and a second pack with the same
 * one would not be found. It also has to be a key of PACK_FILTER: the filter 'category.food' leads
 * to the id food and so to the title Food, while a filter that no pack is paired with gets its
 * name from nightTitle. The type sets no number of questions and ownTen returns as many as there
 * are, but the notes of travel and africa say ten and would have to change with it.
 */
export type TriviaPackEntry = { id: string; title: string; note: string; questions: readonly PackQuestion[] };

/** The built-in packs, which are played without the question bank. */
export const TRIVIA: readonly TriviaPackEntry[] = [
  {
    id: 'general',
    title: 'General knowledge',
    note: 'A bit of everything',
    questions: [
      {
        id: 'tg01',
        q: 'How many minutes are there in a full day?',
        options: ['1,240', '1,640', '2,400', '1,440'],
        answer: 3,
      },
      {
        id: 'tg02',
        q: 'Which colour do you get from mixing blue and yellow?',
        options: ['Purple', 'Green', 'Orange', 'Brown'],
        answer: 1,
      },
      {
        id: 'tg03',
        q: 'Which planet is closest to the Sun?',
        options: ['Venus', 'Mars', 'Mercury', 'Earth'],
        answer: 2,
      },
      { id: 'tg04', q: 'How many sides does a hexagon have?', options: ['Six', 'Five', 'Seven', 'Eight'], answer: 0 },
      {
        id: 'tg05',
        q: 'Which ocean is the largest?',
        options: ['The Atlantic', 'The Indian', 'The Arctic', 'The Pacific'],
        answer: 3,
      },
      {
        id: 'tg06',
        q: 'Which metal is liquid at room temperature?',
        options: ['Tin', 'Lead', 'Mercury', 'Zinc'],
        answer: 2,
      },
      {
        id: 'tg07',
        q: 'How many players does a football team have on the pitch?',
        options: ['10', '9', '11', '12'],
        answer: 2,
      },
      {
        id: 'tg08',
        q: 'In which country were the first modern Olympic Games held?',
        options: ['Greece', 'France', 'Italy', 'England'],
        answer: 0,
      },
      {
        id: 'tg09',
        q: 'How many strings does a standard violin have?',
        options: ['Five', 'Six', 'Four', 'Three'],
        answer: 2,
      },
      { id: 'tg10', q: 'Which Roman numeral stands for fifty?', options: ['L', 'C', 'D', 'V'], answer: 0 },
    ],
  },
  {
    id: 'screen',
    title: 'Film and music',
    note: 'Lights down, sound up',
    questions: [
      {
        id: 'tf01',
        q: 'What is shown on a clapperboard besides the take?',
        options: ['The ticket price', 'The audience', 'The scene', 'The credits'],
        answer: 2,
      },
      { id: 'tf02', q: 'How many keys does a full-size piano have?', options: ['88', '76', '92', '64'], answer: 0 },
      {
        id: 'tf03',
        q: 'Which part of an orchestra do the timpani belong to?',
        options: ['Strings', 'Percussion', 'Brass', 'Woodwind'],
        answer: 1,
      },
      {
        id: 'tf04',
        q: 'What is the person called who leads an orchestra with a baton?',
        options: ['The conductor', 'The composer', 'The soloist', 'The arranger'],
        answer: 0,
      },
      {
        id: 'tf05',
        q: 'How many frames a second did cinema film traditionally run at?',
        options: ['12', '50', '100', '24'],
        answer: 3,
      },
      {
        id: 'tf06',
        q: 'What does the word “piano” mean on a sheet of music?',
        options: ['Loudly', 'Quickly', 'Softly', 'Slowly'],
        answer: 2,
      },
      {
        id: 'tf07',
        q: 'Which instrument has pedals and strings, and is plucked with the fingers?',
        options: ['The harp', 'The organ', 'The cello', 'The trumpet'],
        answer: 0,
      },
      {
        id: 'tf08',
        q: 'What is a film called that tells of real people and events?',
        options: ['A musical', 'A western', 'A cartoon', 'A documentary'],
        answer: 3,
      },
      {
        id: 'tf09',
        q: 'How many musicians play in a quartet?',
        options: ['Three', 'Four', 'Five', 'Eight'],
        answer: 1,
      },
      {
        id: 'tf10',
        q: 'Which dance is counted in three?',
        options: ['The samba', 'The waltz', 'The tango', 'The foxtrot'],
        answer: 1,
      },
    ],
  },
  {
    id: 'food',
    title: 'Food',
    note: 'Bring an appetite',
    questions: [
      {
        id: 'tx01',
        q: 'Which fruit is guacamole made from?',
        options: ['Mango', 'Lime', 'Avocado', 'Kiwi'],
        answer: 2,
      },
      { id: 'tx02', q: 'Which grain is risotto made with?', options: ['Barley', 'Rice', 'Wheat', 'Oats'], answer: 1 },
      { id: 'tx03', q: 'What is tofu made from?', options: ['Chickpeas', 'Soya beans', 'Milk', 'Lentils'], answer: 1 },
      {
        id: 'tx04',
        q: 'Which spice comes from the flower of a crocus?',
        options: ['Saffron', 'Cinnamon', 'Turmeric', 'Paprika'],
        answer: 0,
      },
      { id: 'tx05', q: 'What makes bread dough rise?', options: ['Salt', 'Oil', 'Sugar', 'Yeast'], answer: 3 },
      {
        id: 'tx06',
        q: 'Which nut is marzipan made from?',
        options: ['Walnut', 'Almond', 'Hazelnut', 'Cashew'],
        answer: 1,
      },
      {
        id: 'tx07',
        q: 'Which vegetable makes borscht red?',
        options: ['Beetroot', 'Tomato', 'Red cabbage', 'Radish'],
        answer: 0,
      },
      { id: 'tx08', q: 'Which grain is polenta made from?', options: ['Maize', 'Wheat', 'Rice', 'Rye'], answer: 0 },
      {
        id: 'tx09',
        q: 'Which country does the dish paella come from?',
        options: ['Italy', 'Mexico', 'Spain', 'Portugal'],
        answer: 2,
      },
      {
        id: 'tx10',
        q: 'What is hummus mostly made from?',
        options: ['Broad beans', 'Chickpeas', 'Peas', 'Lentils'],
        answer: 1,
      },
    ],
  },
  {
    id: 'travel',
    title: 'Travel',
    note: 'Around the world in ten',
    questions: [
      {
        id: 'tt01',
        q: 'Which is the largest country by area?',
        options: ['Canada', 'Russia', 'China', 'Brazil'],
        answer: 1,
      },
      {
        id: 'tt02',
        q: 'Which city has canals in place of many streets and stands on a lagoon?',
        options: ['Vienna', 'Madrid', 'Venice', 'Prague'],
        answer: 2,
      },
      {
        id: 'tt03',
        q: 'Which river flows through Paris?',
        options: ['The Rhine', 'The Seine', 'The Danube', 'The Thames'],
        answer: 1,
      },
      {
        id: 'tt04',
        q: 'What is the capital of Australia?',
        options: ['Canberra', 'Sydney', 'Melbourne', 'Perth'],
        answer: 0,
      },
      {
        id: 'tt05',
        q: 'Which mountain is the highest above sea level?',
        options: ['K2', 'Mount Everest', 'Kilimanjaro', 'Mont Blanc'],
        answer: 1,
      },
      {
        id: 'tt06',
        q: 'In which country is Machu Picchu?',
        options: ['Peru', 'Chile', 'Mexico', 'Bolivia'],
        answer: 0,
      },
      {
        id: 'tt07',
        q: 'Which sea lies between Europe and Africa?',
        options: ['The Mediterranean', 'The Baltic', 'The Caribbean', 'The Black Sea'],
        answer: 0,
      },
      {
        id: 'tt08',
        q: 'What is the capital of Canada?',
        options: ['Toronto', 'Vancouver', 'Montreal', 'Ottawa'],
        answer: 3,
      },
      {
        id: 'tt09',
        q: 'Which country has the cities of Kyoto and Osaka?',
        options: ['China', 'South Korea', 'Vietnam', 'Japan'],
        answer: 3,
      },
      {
        id: 'tt10',
        q: 'Which line divides the Earth into north and south?',
        options: ['The prime meridian', 'The date line', 'The Tropic of Cancer', 'The equator'],
        answer: 3,
      },
    ],
  },
  {
    id: 'science',
    title: 'Science and nature',
    note: 'For the curious',
    questions: [
      {
        id: 'ts01',
        q: 'Which gas do plants take in to make their food?',
        options: ['Oxygen', 'Carbon dioxide', 'Nitrogen', 'Helium'],
        answer: 1,
      },
      { id: 'ts02', q: 'What is the chemical symbol for gold?', options: ['Au', 'Ag', 'Go', 'Gd'], answer: 0 },
      { id: 'ts03', q: 'How many legs does a spider have?', options: ['Eight', 'Six', 'Ten', 'Twelve'], answer: 0 },
      {
        id: 'ts04',
        q: 'What is the largest animal that has ever lived?',
        options: ['The African elephant', 'The giant squid', 'The whale shark', 'The blue whale'],
        answer: 3,
      },
      {
        id: 'ts05',
        q: 'Which part of the body pumps blood?',
        options: ['The liver', 'The lungs', 'The kidneys', 'The heart'],
        answer: 3,
      },
      {
        id: 'ts06',
        q: 'At how many degrees Celsius does water boil at sea level?',
        options: ['90', '110', '120', '100'],
        answer: 3,
      },
      {
        id: 'ts07',
        q: 'Which force pulls things towards the ground?',
        options: ['Friction', 'Gravity', 'Magnetism', 'Tension'],
        answer: 1,
      },
      {
        id: 'ts08',
        q: 'What do bees collect from flowers to make honey?',
        options: ['Dew', 'Resin', 'Nectar', 'Seeds'],
        answer: 2,
      },
      {
        id: 'ts09',
        q: 'How many bones does a grown person usually have?',
        options: ['186', '226', '306', '206'],
        answer: 3,
      },
      { id: 'ts10', q: 'What is a baby frog called?', options: ['A fry', 'A cub', 'A calf', 'A tadpole'], answer: 3 },
    ],
  },
  {
    id: 'africa',
    title: 'Africa',
    note: 'Fifty-four countries, ten questions',
    questions: [
      {
        id: 'ta01',
        q: 'Which is the longest river in Africa?',
        options: ['The Congo', 'The Niger', 'The Nile', 'The Zambezi'],
        answer: 2,
      },
      {
        id: 'ta02',
        q: 'What is the capital of Kenya?',
        options: ['Mombasa', 'Kampala', 'Nairobi', 'Kigali'],
        answer: 2,
      },
      {
        id: 'ta03',
        q: 'Which desert covers much of North Africa?',
        options: ['The Kalahari', 'The Namib', 'The Sahara', 'The Gobi'],
        answer: 2,
      },
      {
        id: 'ta04',
        q: 'Which is the highest mountain in Africa?',
        options: ['Mount Kenya', 'Mount Meru', 'Kilimanjaro', 'Table Mountain'],
        answer: 2,
      },
      {
        id: 'ta05',
        q: 'Which country has the most people in Africa?',
        options: ['Egypt', 'Ethiopia', 'Nigeria', 'South Africa'],
        answer: 2,
      },
      {
        id: 'ta06',
        q: 'Which island nation lies off the south-east coast of Africa?',
        options: ['Sri Lanka', 'Iceland', 'Cuba', 'Madagascar'],
        answer: 3,
      },
      {
        id: 'ta07',
        q: 'In which country do the pyramids of Giza stand?',
        options: ['Egypt', 'Sudan', 'Libya', 'Morocco'],
        answer: 0,
      },
      {
        id: 'ta08',
        q: 'Which falls lie between Zambia and Zimbabwe?',
        options: ['Niagara Falls', 'Angel Falls', 'Iguazu Falls', 'Victoria Falls'],
        answer: 3,
      },
      { id: 'ta09', q: 'What is the capital of Ghana?', options: ['Kumasi', 'Accra', 'Lagos', 'Dakar'], answer: 1 },
      {
        id: 'ta10',
        q: 'Which country is wholly surrounded by South Africa?',
        options: ['Botswana', 'Lesotho', 'Namibia', 'Eswatini'],
        answer: 1,
      },
    ],
  },
];

/** What the question bank deals in place of each. */
export const PACK_FILTER: Readonly<Record<string, TriviaFilter>> = {
  general: 'mixed',
  screen: 'category.film-tv',
  food: 'category.food',
  travel: 'category.geography',
  science: 'category.science',
  africa: 'continent.africa',
};
