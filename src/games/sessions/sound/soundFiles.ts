/*
 * Gives each effect its bundled wav file under the name by which games ask for it, and the music
 * by itself.
 */
import cardSound from '../../../../assets/sounds/games/card.wav';
import correctSound from '../../../../assets/sounds/games/correct.wav';
import diceThrowSound from '../../../../assets/sounds/games/dice_throw.wav';
import dropSound from '../../../../assets/sounds/games/drop.wav';
import joinSound from '../../../../assets/sounds/games/join.wav';
import loseSound from '../../../../assets/sounds/games/lose.wav';
import musicSound from '../../../../assets/sounds/games/music.wav';
import pickSound from '../../../../assets/sounds/games/pick.wav';
import placeSound from '../../../../assets/sounds/games/place.wav';
import revealSound from '../../../../assets/sounds/games/reveal.wav';
import seedsSound from '../../../../assets/sounds/games/seeds.wav';
import spinSound from '../../../../assets/sounds/games/spin.wav';
import startSound from '../../../../assets/sounds/games/start.wav';
import stone1Sound from '../../../../assets/sounds/games/stone_1.wav';
import stone2Sound from '../../../../assets/sounds/games/stone_2.wav';
import stone3Sound from '../../../../assets/sounds/games/stone_3.wav';
import stoneTakeSound from '../../../../assets/sounds/games/stone_take.wav';
import tickSound from '../../../../assets/sounds/games/tick.wav';
import tieSound from '../../../../assets/sounds/games/tie.wav';
import turnSound from '../../../../assets/sounds/games/turn.wav';
import wallSound from '../../../../assets/sounds/games/wall.wav';
import winSound from '../../../../assets/sounds/games/win.wav';
import wrongSound from '../../../../assets/sounds/games/wrong.wav';
import type { GameSoundName } from '../model/gameSound';

/**
 * Kept out of the record below because preload makes a player for each key there. The music has a
 * looping player of its own, made when it is first due to play.
 */
export const MUSIC = musicSound;

/**
 * The type wants a file for every GameSoundName, so a new name fails the type check until it has
 * one here. The order counts a little: preload makes the players from top to bottom, and when room
 * is short the longest unused go first, which are dice_throw and reveal as long as nothing has
 * been played.
 */
export const SOUND_FILES: Readonly<Record<GameSoundName, string | number>> = {
  dice_throw: diceThrowSound,
  reveal: revealSound,
  win: winSound,
  lose: loseSound,
  tie: tieSound,
  start: startSound,
  join: joinSound,
  turn: turnSound,
  place: placeSound,
  drop: dropSound,
  seeds: seedsSound,
  wall: wallSound,
  card: cardSound,
  correct: correctSound,
  wrong: wrongSound,
  pick: pickSound,
  tick: tickSound,
  spin: spinSound,
  stone_1: stone1Sound,
  stone_2: stone2Sound,
  stone_3: stone3Sound,
  stone_take: stoneTakeSound,
};
