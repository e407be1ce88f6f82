/*
 * Offers a form that keeps a note, a photo or a milestone in the couple's room. The fields feed
 * one memory object, which save() trims and hands to keepMemory under an id tied to its content.
 * Title and details are drafts that outlast a visit, while kind, day and photo live only as long
 * as the form. Success clears the drafts and goes back; a failure leaves everything as typed, with
 * a sentence above the button.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { pickWholePhoto } from '@/backend/media/photoPicking';
import { createIds } from '@/backend/data/storeOnce';
import { MomentRefused } from '@/backend/models/momentLimits';
import { allowed, keyOfDate } from '@/dayKey';
import { Enter } from '@/design/motion/Enter';
import { useTick } from '@/design/theme/useTick';
import { screenReader } from '@/platform/keys/screenReader';
import { useDraft } from '@/rooms/drafts';
import { useBack } from '@/ui/back';
import { DateField } from '@/ui/classic/dates/DateField';
import { type CoupleMemoryKind, keepMemory } from '../data/memories';
import { RoomButton } from '../kit/buttons';
import { RoomSegments } from '../kit/choices';
import { RoomError, RoomNote } from '../kit/feedback';
import { FieldKicker, RoomField } from '../kit/fields';
import { RoomPage } from '../kit/RoomPage';
import { useCouple } from '../room/CoupleContext';
import { WithoutRoom } from '../room/WithoutRoom';
import { USUAL_RATIO, WholePhoto } from './WholePhoto';

const kinds: readonly { key: CoupleMemoryKind; label: string }[] = [
  { key: 'note', label: 'Note' },
  { key: 'photo', label: 'Photo' },
  { key: 'milestone', label: 'Milestone' },
];

/**
 * Shared by the form and the page shown without a room, so the heading stays the same when the
 * room arrives.
 */
const TITLE = 'Add a memory';

/** Keeps something in the couple's room: a note, a photo or a milestone. */
export function NewMemoryScreen() {
  // The form is mounted only with both ids known, so its draft keys and its save never meet a
  // missing one.
  const { room, me } = useCouple();
  return room && me ? <NewMemory roomId={room.id} me={me} /> : <WithoutRoom title={TITLE} />;
}

function NewMemory({ roomId, me }: { roomId: string; me: string }) {
  const { go: back } = useBack();
  // Switching the kind keeps the other fields, even a chosen photo, so the user can switch back
  // without loss.
  const [kind, setKind] = useState<CoupleMemoryKind>('note');
  // The room's id is part of the key, so text begun in one room doesn't turn up in another.
  const [title, setTitle, clearTitle] = useDraft(`memory:new:${roomId}:title`);
  const [body, setBody, clearBody] = useDraft(`memory:new:${roomId}:body`);
  // Set once, when the form opens. The limit below follows the clock instead, so after midnight
  // yesterday stays chosen and still passes.
  const [day, setDay] = useState(() => keyOfDate(new Date()));
  // Address and ratio are set together, so a new photo is never drawn in the shape of the last
  // one.
  const [photo, setPhoto] = useState<{ uri: string; ratio: number } | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [withId] = useState(createIds); // what is changed after a failure is another memory

  const today = keyOfDate(new Date(useTick()));
  const isDayGood = allowed(day, { max: today });
  // A title of spaces doesn't count, and a photo is needed only for that kind. Details are never
  // required.
  const isReady = title.trim() !== '' && isDayGood && (kind !== 'photo' || photo !== null);

  // There are three outcomes: access denied, which shows a message; nothing picked, which changes
  // nothing; and a photo, which replaces the last one and clears the error.
  async function choose() {
    const picked = await pickWholePhoto();
    if ('denied' in picked) setError("Velmora can't open your photos. You can allow this in your phone settings.");
    if (!('uri' in picked)) return;
    const { uri, width, height } = picked;
    // A missing or zero width or height would give a useless ratio, so the usual one steps in. A
    // photo of 4000 by 3000 gets about 1.33.
    setPhoto({ uri, ratio: width && height ? width / height : USUAL_RATIO });
    setError(null);
  }

  async function save() {
    setIsSaving(true);
    setError(null);
    // A photo chosen before switching to a note stays in the form but isn't sent with it.
    const photoUri = kind === 'photo' ? photo?.uri : null;
    // Details that are blank after trimming are kept as null, not as empty text.
    const memory = { kind, title: title.trim(), body: body.trim() || null, happenedOn: day, photoUri };
    try {
      // The memory's JSON text is what the id hangs on: pressing Save again unchanged repeats the
      // same memory, while an edited title makes another. The id is therefore added outside that
      // text.
      await withId(JSON.stringify(memory), (id) => keepMemory(roomId, me, { id, ...memory }));
      // The drafts go only after keepMemory has succeeded; cleared any sooner, a failed save would
      // lose the text.
      clearTitle();
      clearBody();
      back();
      screenReader.announce('Memory saved');
    } catch (failure) {
      report(failure, 'couples.memory.keep');
      // A refusal carries a sentence meant for the user, so it is shown as it is. Other errors get
      // a general line, and the details go to the report.
      setError(failure instanceof MomentRefused ? failure.message : "Your memory didn't save. Try again.");
    }
    setIsSaving(false);
  }

  // The photo's address serves as its key, so choosing another mounts WholePhoto afresh instead of
  // reusing what it held for the last. The button is disabled while saving, which keeps a second
  // press from starting another save.
  return (
    <RoomPage title={TITLE}>
      <Enter style={styles.form}>
        <RoomSegments items={kinds} value={kind} onChange={setKind} />
        {kind === 'photo' && (
          <View style={styles.photo}>
            {photo && (
              <View accessible accessibilityRole="image" accessibilityLabel="The photo you chose">
                <WholePhoto key={photo.uri} uri={photo.uri} ratio={photo.ratio} />
              </View>
            )}
            <RoomButton
              variant="quiet"
              label={photo ? 'Choose another photo' : 'Choose a photo'}
              onPress={() => void choose()}
            />
          </View>
        )}
        <View>
          <FieldKicker>{kind === 'milestone' ? 'Milestone' : 'Title'}</FieldKicker>
          <RoomField
            label="Title"
            placeholder={kind === 'milestone' ? 'Our first trip together' : 'A few words'}
            maxLength={80}
            value={title}
            onChangeText={setTitle}
          />
        </View>
        <View>
          <FieldKicker>Details</FieldKicker>
          <RoomField
            label="Details"
            placeholder="What you want to remember"
            multiline
            maxLength={2000}
            value={body}
            onChangeText={setBody}
          />
          <View style={styles.note}>
            <RoomNote>Optional.</RoomNote>
          </View>
        </View>
        <View>
          <FieldKicker>Date</FieldKicker>
          <DateField label="Date" value={day} onChange={setDay} max={today} />
          {!isDayGood && (
            <View style={styles.note}>
              <RoomNote>Choose a day. It can't be in the future.</RoomNote>
            </View>
          )}
        </View>
        {error && <RoomError>{error}</RoomError>}
        <RoomButton
          label={isSaving ? 'Saving…' : 'Save memory'}
          busy={isSaving}
          disabled={!isReady || isSaving}
          onPress={() => void save()}
        />
      </Enter>
    </RoomPage>
  );
}

const styles = StyleSheet.create({ form: { gap: 18 }, photo: { gap: 12 }, note: { marginTop: 8 } });
