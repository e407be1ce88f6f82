import { useBusy } from '@/ui/useBusy';
import { TextLink } from '../onboarding';
import { useSignOut } from '../useSignOut';

/** The way out for somebody whom an unfinished account holds. */
export function UseAnotherAccount({ disabled }: { disabled: boolean }) {
  const signOut = useSignOut();
  const { busy, press } = useBusy(() => signOut());
  return (
    <TextLink
      label="Use a different account"
      accessibilityLabel="Use a different account. Signs you out"
      disabled={disabled || busy}
      onPress={press}
    />
  );
}
