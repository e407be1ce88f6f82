import { useEffect, useState } from 'react';

/** Words that go by themselves, `ms` after they were last said. */
export function usePassingWords(ms: number): readonly [words: string | null, say: (words: string | null) => void] {
  const [said, setSaid] = useState<{ words: string | null }>({ words: null });
  useEffect(() => {
    if (said.words === null) return;
    const gone = setTimeout(() => setSaid({ words: null }), ms);
    return () => clearTimeout(gone);
  }, [said, ms]);
  return [said.words, (words) => setSaid({ words })];
}
