/** What the question bank can be asked for, with the words for it, in the order it is offered. */
export const CATEGORY_LABEL = {
  history: 'History',
  geography: 'Geography',
  science: 'Science',
  nature: 'Nature',
  sport: 'Sport',
  music: 'Music',
  'film-tv': 'Film and TV',
  literature: 'Books',
  food: 'Food',
  language: 'Words and languages',
  people: 'People and lives',
  technology: 'Technology',
  art: 'Art',
  'religion-myth': 'Faith and myth',
  general: 'Anything',
} as const;

/**
 * The setup leaves out `world` and `antarctica`, but `filterTitle` still finds their words here,
 * so a game dealt with such a filter keeps its title.
 */
export const CONTINENT_LABEL = {
  africa: 'Africa',
  asia: 'Asia',
  europe: 'Europe',
  'north-america': 'North America',
  'south-america': 'South America',
  oceania: 'Oceania',
  antarctica: 'Antarctica',
  world: 'The whole world',
} as const;

/**
 * The keys are the values behind "era.", so they must fit the filter's pattern: lower-case
 * letters, digits and hyphens, 20 at most. A new entry shows up in the setup at once, in the place
 * where it stands.
 */
export const ERA_LABEL = {
  ancient: 'Ancient world',
  medieval: 'Middle Ages',
  'early-modern': '1500 to 1800',
  c19: 'The 1800s',
  c20: 'The 1900s',
  c21: 'Since 2000',
} as const;

/**
 * The number is the value behind "difficulty.": "difficulty.2" is titled Medium.
 */
export const DIFFICULTY_LABEL = {
  1: 'Easy',
  2: 'Medium',
  3: 'Hard',
} as const;

/** Sports. */
export const TOPIC_LABEL = {
  football: 'Football',
  basketball: 'Basketball',
  tennis: 'Tennis',
  cricket: 'Cricket',
  athletics: 'Athletics',
  motorsport: 'Motor racing',
  combat: 'Boxing and fighting',
  golf: 'Golf',
  rugby: 'Rugby',
  'american-football': 'American football',
  baseball: 'Baseball',
  olympics: 'The Olympics',
  cycling: 'Cycling',
  other: 'Other sports',
} as const;

/** Competitions. */
export const TAG_LABEL = {
  'premier-league': 'Premier League',
  efl: 'Championship and EFL',
  'fa-cup': 'FA Cup',
  'la-liga': 'La Liga',
  'serie-a': 'Serie A',
  bundesliga: 'Bundesliga',
  'ligue-1': 'Ligue 1',
  'champions-league': 'Champions League',
  'europa-league': 'Europa League',
  'club-world-cup': 'Club World Cup',
  'world-cup': 'World Cup',
  euros: 'Euros',
  afcon: 'Africa Cup of Nations',
  'copa-america': 'Copa America',
  nba: 'NBA',
  euroleague: 'EuroLeague',
  fiba: 'FIBA and Olympics',
  wnba: 'WNBA',
} as const;

/**
 * The types come from the label tables, so a new label widens its type too.
 */
export type Category = keyof typeof CATEGORY_LABEL;
type Continent = keyof typeof CONTINENT_LABEL;
type EraGroup = keyof typeof ERA_LABEL;
/**
 * Numeric keys make this 1 | 2 | 3, not their strings.
 */
type Difficulty = keyof typeof DIFFICULTY_LABEL;
export type Topic = keyof typeof TOPIC_LABEL;
/**
 * `TAG_TOPIC` must have an entry for every one of these, so a new competition doesn't compile
 * until its sport is named.
 */
type Tag = keyof typeof TAG_LABEL;

/** The sport of each competition. */
export const TAG_TOPIC = {
  'premier-league': 'football',
  efl: 'football',
  'fa-cup': 'football',
  'la-liga': 'football',
  'serie-a': 'football',
  bundesliga: 'football',
  'ligue-1': 'football',
  'champions-league': 'football',
  'europa-league': 'football',
  'club-world-cup': 'football',
  'world-cup': 'football',
  euros: 'football',
  afcon: 'football',
  'copa-america': 'football',
  nba: 'basketball',
  euroleague: 'basketball',
  fiba: 'basketball',
  wnba: 'basketball',
} as const satisfies Record<Tag, Topic>;

/**
 * `Object.keys` keeps the order in which text keys are written, which makes the label table's
 * order the order on the screen. It is typed as plain strings, hence the cast.
 */
export const CATEGORIES = Object.keys(CATEGORY_LABEL) as Category[];
export const CONTINENTS = Object.keys(CONTINENT_LABEL) as Continent[];
export const ERA_GROUPS = Object.keys(ERA_LABEL) as EraGroup[];
/**
 * Written out because `Object.keys` would give the strings '1', '2' and '3'. A new difficulty must
 * be added here as well, or it is neither offered nor titled.
 */
export const DIFFICULTIES: readonly Difficulty[] = [1, 2, 3];
/**
 * Wider than what is offered: baseball, cycling and other have words but no place in
 * `SPORT_FILTERS`.
 */
export const TOPICS = Object.keys(TOPIC_LABEL) as Topic[];
export const TAGS = Object.keys(TAG_LABEL) as Tag[];

/** The sports and competitions that are offered. */
export const SPORT_FILTERS = [
  'category.sport',
  'topic.football',
  'tag.premier-league',
  'tag.champions-league',
  'tag.la-liga',
  'tag.serie-a',
  'tag.bundesliga',
  'tag.ligue-1',
  'tag.efl',
  'tag.fa-cup',
  'tag.europa-league',
  'tag.club-world-cup',
  'tag.world-cup',
  'tag.euros',
  'tag.afcon',
  'tag.copa-america',
  'topic.basketball',
  'tag.nba',
  'tag.euroleague',
  'tag.fiba',
  'tag.wnba',
  'topic.tennis',
  'topic.olympics',
  'topic.athletics',
  'topic.cricket',
  'topic.motorsport',
  'topic.combat',
  'topic.golf',
  'topic.rugby',
  'topic.american-football',
] as const;
