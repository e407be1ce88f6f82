import { ObCodeEntry, ObNote, PrimaryPill } from '../onboarding';
import { TurnstileChallenge } from './TurnstileChallenge';
import type { useAsking } from './useAsking';
import { useResendWait } from './useResendWait';

type Props = {
  code: string;
  onChange: (code: string) => void;
  /** The keyboard's own key was pressed. */
  onSubmit: () => void;
  /** When the last code was sent, in milliseconds. */
  sentAt: number | null;
  onResend: () => void;
  /** What the screen asks of the backend; under "send" it asks for another code. */
  asking: Pick<ReturnType<typeof useAsking<string>>, 'busy' | 'error' | 'clear'>;
};

/** Takes the code from an e-mail, and offers another one after a while. */
export function CodeForm({ code, onChange, onSubmit, sentAt, onResend, asking }: Props) {
  const { busy, error, clear } = asking;
  return (
    <>
      <ObCodeEntry
        value={code}
        onChange={(next) => {
          clear();
          onChange(next);
        }}
        error={error !== null}
        onSubmit={onSubmit}
        cooldown={useResendWait(sentAt)}
        onResend={onResend}
        resending={busy === 'send'}
        disabled={busy !== null}
      />
      {error && <ObNote error>{error}</ObNote>}
      <TurnstileChallenge />
    </>
  );
}

type CheckProps = { isReady: boolean; checking: boolean; onPress: () => void };

/** Goes on with the code once it is whole. */
export function CheckCode({ isReady, checking, onPress }: CheckProps) {
  return (
    <PrimaryPill
      label={checking ? 'Checking…' : 'Continue'}
      arrow
      working={checking}
      disabled={!isReady && !checking}
      onPress={onPress}
    />
  );
}
