/*
 * Fetches the user's code, shows it on a card that can share or copy it, and puts three other
 * routes to a connection below. The code is null until the first fetch succeeds, and both handlers
 * do nothing while it is. Failures of the fetch, the share and the copy each go to the reporter
 * under their own name.
 */
import { useEffect, useState } from 'react';
import { useOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { myCode } from '@/rooms/people/connections';
import { connectLink } from '@/circles/people/personalCode';
import { useAwake } from '@/design/motion/useAwake';
import { clipboard } from '@/platform/device/clipboard';
import { screenReader } from '@/platform/keys/screenReader';
import { sharing } from '@/platform/files/sharing';
import { IconEnterCode, IconJoin, IconScan } from '@/ui/dev2/icons';
import { ActionTiles } from './ActionTiles';
import { HomeCodeCard } from './HomeCodeCard';
import { HomeSection } from './HomeSection';
import { opens } from './opens';

/** The ways to a first connection. */
export function AddSomeone() {
  const code = useMyCode();
  const share = async () => code && sharing.text(`Add me on Velmora: ${code.link}`);
  async function copy() {
    if (!code) return;
    // The write is awaited first, so "Copied" is not announced when the clipboard refuses.
    await clipboard.write(code.text);
    screenReader.announce('Copied');
  }
  return (
    <HomeSection title="Add someone">
      <HomeCodeCard
        code={code}
        onShare={() => void share().catch(reported('home.code.share'))}
        onCopy={() => void copy().catch(reported('home.code.copy'))}
      />
      <ActionTiles
        tiles={[
          { label: 'Scan', icon: IconScan, onPress: opens('/scan') },
          { label: 'Enter code', icon: IconEnterCode, onPress: opens('/people') },
          { label: 'Join circle', icon: IconJoin, onPress: opens('/join') },
        ]}
      />
    </HomeSection>
  );
}

/** The user's own code, and the page it leads to. Once it is changed on another screen, the old one is dead. */
function useMyCode() {
  const [text, setText] = useState<string | null>(null);
  const isAwake = useAwake();
  // Only a definite `false` counts as offline. While the state is still unknown, the fetch is
  // tried anyway.
  const isOnline = useOnline() !== false;
  // Runs again whenever the screen wakes or the connection returns, which is how a code changed
  // elsewhere gets replaced here. A failed fetch leaves the last known text in place.
  useEffect(() => {
    if (!isAwake || !isOnline) return;
    let isWanted = true;
    myCode().then((found) => isWanted && setText(found), reported('home.code'));
    // An answer that arrives after sleep, loss of connection or unmounting is ignored, so it can't
    // overwrite a newer one.
    return () => void (isWanted = false);
  }, [isAwake, isOnline]);
  return text === null ? null : { text, link: connectLink(text) };
}
