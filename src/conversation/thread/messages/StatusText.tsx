import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import type { Pending } from '../threadRow';
import { lineStatus } from './lineStatus';

type Props = { meta: string; pending?: Pending; isRead?: boolean };

/** The small words under a line. With `isRead`, the faces of its readers follow. */
export function StatusText({ meta, pending, isRead = false }: Props) {
  const p = useDev2();
  const usual = p.theme === 'dark' ? p.fainter : p.muted;
  return (
    <DText s="time" color={pending === 'failed' ? p.warning : usual}>
      {lineStatus(meta, pending)}
      {isRead && ' · read by'}
    </DText>
  );
}
