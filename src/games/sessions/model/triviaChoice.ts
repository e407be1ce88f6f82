/** What the question bank deals from: "mixed", or a group and a value joined by a dot, as "category.food". */
export type TriviaFilter = string;

/** What a trivia game is started with. */
export type TriviaChoice =
  | { kind: 'bank'; filter: TriviaFilter; label: string }
  /** One of the built-in packs. */
  | { kind: 'pack'; id: string; label: string };
