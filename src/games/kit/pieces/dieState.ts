/** What a die is asked to show. */
export type DieAsk = {
  /** None is nothing to show yet. */
  face: number | null;
  /** Names one throw; another name throws anew. */
  rollKey: string | null;
  /** A throw was asked for, and its face is still to come. */
  rolling: boolean;
};

type DieState = {
  /** What was asked for last. */
  asked: DieAsk;
  /** A throw was named before its face was known. */
  waits: boolean;
  /** It was taken up for a throw. */
  lifted: boolean;
};

export type DieMove =
  | { kind: 'throw'; face: number }
  | { kind: 'show'; face: number }
  | { kind: 'lift' }
  | { kind: 'drop' };

/** A die that rolls in counts what it is first asked for as new. */
export function dieAtFirst(ask: DieAsk, rollIn: boolean): DieState {
  const asked = { face: ask.face, rollKey: rollIn ? null : ask.rollKey, rolling: false };
  return { asked, waits: false, lifted: false };
}

/** Only 1 to 6 are faces; between them the nearest counts. */
export const faceOfDie = (value: number | null | undefined): number | null =>
  value != null && value >= 1 && value <= 6 ? Math.round(value) : null;

/** What a die does when it is asked for something else. Under reduced motion it `stays` on the table. */
export function nextDie(before: DieState, ask: DieAsk, stays: boolean): { state: DieState; moves: DieMove[] } {
  const { asked } = before;
  let { waits, lifted } = before;
  const moves: DieMove[] = [];
  const cast = (face: number) => {
    moves.push({ kind: 'throw', face });
    waits = lifted = false;
  };
  if (ask.rollKey !== asked.rollKey && ask.rollKey !== null) {
    if (ask.face === null) waits = true;
    else cast(ask.face);
  }
  if (ask.face !== asked.face && ask.face !== null) {
    if (waits) cast(ask.face);
    else if (ask.rollKey === null && !ask.rolling && !lifted) moves.push({ kind: 'show', face: ask.face });
  }
  if (ask.rolling && !asked.rolling && !stays) {
    lifted = true;
    moves.push({ kind: 'lift' });
  } else if (!ask.rolling && asked.rolling && lifted) {
    if (ask.rollKey === null && ask.face !== null) cast(ask.face);
    else if (!waits) {
      lifted = false;
      moves.push({ kind: 'drop' });
    }
  }
  return { state: { asked: ask, waits, lifted }, moves };
}
