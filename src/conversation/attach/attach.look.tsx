/*
 * Sets out samples of the attachments and of the sheet to be looked at, each export being one
 * scene. Lines draws the samples through the real AttachmentBubble, with callbacks that do
 * nothing. The samples are spread from a few base lines, and each changes just what its case is
 * about, such as a sender, a picture's shape or a state of sending.
 */
import { ScrollView, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { setFileNotice } from '@/rooms/files/receivedFiles';
import { othersLook, ownLook } from '../kinds/bubbleParts';
import { SenderFace } from '../kinds/SenderFace';
import type { AttachmentLine, FileLine, VideoLine } from '../thread/threadRow';
import { AttachmentBubble } from './AttachmentBubble';
import { AttachSheet } from './AttachSheet';

const none = () => {};
const noor = { who: 'N', tone: 'sage', name: 'Noor' } as const;
const video: VideoLine = { kind: 'video', thumb: null, length: '1:05', meta: '14:30' };
const file: FileLine = {
  kind: 'file',
  name: 'Plan.pdf',
  size: '2.4 MB',
  tag: 'PDF',
  label: 'Document, Plan.pdf, 2.4 MB',
  meta: '14:31',
};
/**
 * The name is already shortened with its ending kept, while the label has it in full for a screen
 * reader. The empty size shows the card without its lower line of text.
 */
const long: FileLine = {
  ...file,
  name: 'Everything we ever wished f….xlsx',
  size: '',
  tag: 'XLSX',
  label: 'Document, Everything we ever wished for, and then some.xlsx',
};

/** A picture of that size, in stripes. */
function picture(width: number, height: number): string {
  // The path covers 30 of each 60 units and takes SVG's default black, which makes stripes as wide
  // as the gaps between them. They let a stretched or cut picture be noticed.
  const stripes =
    '<pattern id="a" width="60" height="60" patternUnits="userSpaceOnUse"><path d="M0 0h30v60H0z"/></pattern>';
  const sides = `width="${width}" height="${height}"`;
  const area = (fill: string) => `<rect ${sides} fill="${fill}"/>`;
  // A plain ground lies first and the stripes over it.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" ${sides}>${stripes}${area('#9a8')}${area('url(#a)')}</svg>`;
  // The encoding is needed: the `#` of a colour would otherwise begin a fragment and end the data
  // address there.
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`;
}

/**
 * Covers no picture, a wide one, a very tall one of 1 to 4, and one that is still being prepared
 * for sending.
 */
export const Videos = () => (
  <Lines
    all={[
      { ...video, from: noor },
      { ...video, thumb: picture(900, 600) },
      { ...video, thumb: picture(1000, 4000), from: noor },
      { ...video, thumb: picture(600, 400), pending: 'sending', preparing: true },
    ]}
  />
);

export const Files = () => {
  // Stored under the id that the fourth line below carries. Meta looks it up by that id, so the
  // two must stay the same.
  setFileNotice('broken', "We couldn't get this file. Check your connection and try again.");
  const refused = "This file has a location inside it, so we didn't send it.";
  return (
    <Lines
      all={[
        { ...file, from: noor },
        { ...file },
        { ...long, from: noor },
        { ...file, id: 'broken', from: noor },
        { ...file, pending: 'sending', progress: 0.37 },
        { ...file, pending: 'failed' },
        { ...long, pending: 'failed', refused },
      ]}
    />
  );
};

/**
 * The bottom is left out, so the sheet keeps to the safe area.
 */
export const Attach = () => <AttachSheet roomId="a" onItems={none} onNotice={none} onClose={none} />;
// The names are those of the chips, which are labelled with their row's title. "Share your status"
// is absent because a row without an action has no chip. A renamed row must be renamed here too.
Attach.shortNames = /^(Photos and videos|Take a photo|Record a video|Document)$/; // "Open" says what it opens

function Lines({ all }: { all: AttachmentLine[] }) {
  // The list never changes its order, so the index will do as a key. Lines that are not pending
  // get a star, and the user's own get a read tick, which shows the fullest line of details.
  const { c } = useTheme();
  const [own, others] = [ownLook(c, false), othersLook(c)];
  return (
    <ScrollView contentContainerStyle={{ padding: 22, gap: 14 }}>
      {all.map((m, index) => (
        <View key={index}>
          <AttachmentBubble
            m={m}
            avatar={m.from && <SenderFace from={m.from} />}
            onOpen={none}
            onRetry={none}
            onHold={none}
            sentBox={own.box}
            receivedBox={others.box}
            sentColor={own.ink}
            starred={!m.pending}
            tick={m.from ? undefined : 'read'}
          />
        </View>
      ))}
    </ScrollView>
  );
}
