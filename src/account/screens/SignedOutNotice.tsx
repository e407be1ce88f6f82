import { useEffect, useState } from 'react';
import { Enter } from '@/design/motion/Enter';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { ob } from '../onboarding/layout';
import { OT } from '../onboarding/texts';
import { SIGNED_OUT_ELSEWHERE, wasSignedOutElsewhere } from '../lastSignOut';

/** Explains to somebody who did not sign out here why they find themselves signed out. */
export function SignedOutNotice() {
  const { body } = useDev2();
  const [isDue, setDue] = useState(false);
  useEffect(() => void wasSignedOutElsewhere().then(setDue), []);
  if (!isDue) return null;
  return (
    <Enter style={ob.below}>
      <OT size={13.5} lh={20} center color={body} accessibilityLiveRegion="polite">
        {SIGNED_OUT_ELSEWHERE}
      </OT>
    </Enter>
  );
}
