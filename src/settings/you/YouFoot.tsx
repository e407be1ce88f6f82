import { MESSAGES_STORED } from '@/account/legal/messagesStored';
import { Foot, Note } from '@/ui/dev2/settings/texts';

/** What everybody should have read once. */
export const YouFoot = () => (
  <>
    <Note>{MESSAGES_STORED}</Note>
    <Foot>Velmora 1.0</Foot>
  </>
);
