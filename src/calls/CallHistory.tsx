import type { CallTarget } from './callTarget';

type Props = { onCallBack: (target: CallTarget, media: 'audio' | 'video') => void };

/** The latest calls. There are none yet. */
export function CallHistory(_props: Props) {
  return null;
}
