/** The sound effects, each a file of `assets/sounds/games` with this name. */
export type GameSoundName =
  | 'dice_throw'
  | 'reveal'
  | 'win'
  | 'lose'
  | 'tie'
  | 'start'
  | 'join'
  | 'turn'
  | 'place'
  | 'drop'
  | 'seeds'
  | 'wall'
  | 'card'
  | 'correct'
  | 'wrong'
  | 'pick'
  | 'tick'
  | 'spin'
  | 'stone_1'
  | 'stone_2'
  | 'stone_3'
  | 'stone_take';

/** A sound to play `at` milliseconds from now. */
export type SoundCue = { sound: GameSoundName; at: number };
