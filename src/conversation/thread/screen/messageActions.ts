import { report } from '@/backend/client/report';
import { canDeleteForEveryone, type Message } from '@/backend/models/message';
import { clipboard } from '@/platform/device/clipboard';
import { screenReader } from '@/platform/keys/screenReader';
import { IconCopy, IconStar } from '@/ui/dev2/icons';
import { IconBin } from '@/ui/dev2/settings/icons';
import { IconFlag, IconReply } from '../../base/glyphs';
import type { MenuAction } from '../../overlays/MessageMenu';
import type { MessageLine } from '../lines/threadLines';

type Chat = {
  /** The user is in the room. */
  isMember: boolean;
  canWrite: boolean;
  isStarred: boolean;
  /** The message is still among those of the chat. */
  isLoaded: boolean;
  close(): void;
  reply(message: Message): void;
  star(messageId: string): unknown;
  say(text: string): void;
  hide(messageId: string): void;
  erase(messageId: string): void;
  report(message: Message): void;
};

/** What the menu of a held message offers. */
export function messageActions({ message, row, isMine }: MessageLine, chat: Chat): MenuAction[] {
  const { id } = message;
  const { isMember, canWrite, isStarred, isLoaded } = chat;
  const words = isLoaded && 'body' in row && row.kind !== 'deleted' && hasWords(row) ? row.body : '';
  function star() {
    chat.star(id);
    screenReader.announce(isStarred ? 'Unstarred' : 'Starred');
  }
  const actions: (MenuAction | false)[] = [
    canWrite && { label: 'Reply', icon: IconReply, onPress: () => chat.reply(message) },
    isMember && isLoaded && { label: isStarred ? 'Unstar' : 'Star', icon: IconStar, onPress: star },
    words !== '' && { label: 'Copy', icon: IconCopy, onPress: () => void copy(words, chat.say) },
    {
      label: 'Delete for me',
      icon: IconBin,
      danger: true,
      hint: 'Removes it from your phone only',
      onPress: () => chat.hide(id),
    },
    isMember &&
      canDeleteForEveryone(message, isMine, Date.now()).ok && {
        label: 'Delete for everyone',
        icon: IconBin,
        danger: true,
        hint: 'Removes it from every phone, and leaves a line saying it was deleted',
        onPress: () => chat.erase(id),
      },
    { label: 'Report', icon: IconFlag, danger: true, onPress: () => chat.report(message) },
  ];
  return actions
    .filter((action) => action !== false)
    .map((action) => ({
      ...action,
      onPress() {
        chat.close(); // first: what it opens takes the menu's place
        action.onPress();
      },
    }));
}

/** A picture's words only describe it; those of big emoji are the emoji. */
const hasWords = (row: MessageLine['row']): boolean => row.kind !== 'expression' || row.what.type === 'emoji';

async function copy(text: string, say: (text: string) => void) {
  try {
    await clipboard.write(text);
    say('Copied');
  } catch (error) {
    report(error, 'thread.copy');
  }
}
