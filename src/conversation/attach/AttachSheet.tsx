/*
 * Offers the ways to add something to a chat, as rows of a RowSheet. Each pressable row pairs a
 * picker with pickAndHand, which gets the chat's own props to hand the result to. The sheet itself
 * closes through RowSheet, apart from the picking, so neither waits for the other here.
 */
import { IconCamera, IconPerson, IconVideo } from '@/ui/dev2/icons';
import { lineIcon } from '@/ui/icon';
import * as shapes from '@/ui/shapes';
import { pickAndHand, type PickingChat } from '@/rooms/picking/pickAndHand';
import { type AttachPick, pickDocuments, pickFromGallery, takeWithCamera } from '@/rooms/picking/pickers';
import { RowSheet, type SheetRow } from './RowSheet';

const IconPicture = lineIcon(shapes.picture, { size: 18, strokeWidth: 1.6 });
const IconPage = lineIcon(shapes.page, { size: 18, strokeWidth: 1.6 });

type Props = PickingChat & {
  /** What stays free under it, in place of the safe area. */
  bottom?: number;
  /**
   * RowSheet calls it once the sheet has left, not at the press.
   */
  onClose: () => void;
};

/** What can be added to a chat. What was picked comes after the sheet has gone. */
export function AttachSheet({ bottom, onClose, ...chat }: Props) {
  // Makes a press handler and picks nothing yet: the inner function runs at the press. `void`
  // drops the promise, as a press handler has nobody to wait for it.
  const pick = (choose: () => Promise<AttachPick>) => () => void pickAndHand(choose, chat);
  // RowSheet uses the titles as keys, so they must differ. A row without onPress is drawn muted
  // and can't be pressed.
  const rows: SheetRow[] = [
    {
      title: 'Photos and videos',
      sub: 'From your gallery, up to 10 at a time',
      icon: IconPicture,
      onPress: pick(pickFromGallery),
    },
    { title: 'Take a photo', icon: IconCamera, onPress: pick(() => takeWithCamera('photo')) },
    { title: 'Record a video', sub: 'Up to 7 minutes', icon: IconVideo, onPress: pick(() => takeWithCamera('video')) },
    { title: 'Document', sub: 'Any file, up to 50 MB', icon: IconPage, onPress: pick(pickDocuments) },
    { title: 'Share your status', icon: IconPerson },
  ];
  return <RowSheet title="Attach" rows={rows} bottom={bottom} onClose={onClose} />;
}
