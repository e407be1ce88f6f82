import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { screenReader } from '@/platform/keys/screenReader';

/** Runs what a sheet has asked about. `error` says why the last try came to nothing. */
export function useAttempt() {
  const [error, setError] = useFailure();
  /** Answers whether it is done, and tells who listens: the sheet is gone by then. */
  async function attempt(work: () => Promise<void>, where: string, failed: string, done: string): Promise<boolean> {
    setError(null);
    try {
      await work();
      screenReader.announce(done);
      return true;
    } catch (failure) {
      report(failure, where);
      setError(humanError(failure, failed));
      return false;
    }
  }
  return { error, attempt };
}
