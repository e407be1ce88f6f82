import { report } from '@/backend/client/report';
import { createStore, type Store } from '@/store';
import { createTurns } from '@/turns';

type Path = string | null | undefined;

type Calls = {
  /** Answers where the new one lies. The old file goes with it. */
  setMyPhoto(file: string, oldPath: Path): Promise<string>;
  clearMyPhoto(oldPath: Path): Promise<void>;
  refreshProfile(): Promise<void>;
};

/**
 * Changes the user's picture, and says in `problem` what went wrong. Two changes go one after the other, so that the
 * last choice stays, and its file alone.
 */
export function createMyPicture({ setMyPhoto, clearMyPhoto, refreshProfile }: Calls, problem: Store<string | null>) {
  const busy = createStore(0);
  const inTurn = createTurns();
  /** Where the picture lies since the last change here, which the profile on screen may not know yet. */
  let now: { path: Path } | null = null;

  async function change(work: () => Promise<Path>, where: string, sentence: string) {
    problem.set(null);
    busy.set(busy.get() + 1);
    try {
      await inTurn(async () => {
        now = { path: await work() };
        await refreshProfile();
      });
    } catch (error) {
      report(error, where);
      problem.set(sentence);
    }
    busy.set(busy.get() - 1);
  }

  return {
    /** How many changes are under way. */
    busy,
    /** `known` is the path that the profile on screen names. */
    set: (file: string, known: Path) =>
      change(
        () => setMyPhoto(file, now ? now.path : known),
        'profile.photo',
        "Your photo didn't upload. Your profile picture hasn't changed. Try again.",
      ),
    clear: (known: Path) =>
      change(
        async () => {
          await clearMyPhoto(now ? now.path : known);
          return null;
        },
        'profile.photo.remove',
        "We couldn't delete your photo. It's still there. Try again.",
      ),
  };
}
