import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';

/** How things stand, in a sentence that is read out too. */
export function HomeLine({ text, warn = false }: { text: string; warn?: boolean }) {
  const { warning, muted } = useDev2();
  return (
    <DText s="meta" color={warn ? warning : muted} aria-live={warn ? 'assertive' : 'polite'}>
      {text}
    </DText>
  );
}
