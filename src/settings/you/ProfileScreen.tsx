/*
 * Lays out the profile page as separate sections, each of which fetches its own data through
 * hooks. The screen itself creates one sharing object and hands it down: the photo switches read
 * and write through it, and the picture section shows its `problem` store. Changes of the picture
 * write their failures into that same store, so one line under the picture speaks for both. The
 * birthday section keeps its own message, and the rows at the end lead to other screens or sign
 * out.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { clearMyPhoto, setMyPhoto } from '@/account/myPhoto';
import { useMyLetter } from '@/account/useMyLetter';
import { useAskedSignOut } from '@/account/useAskedSignOut';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { pickFromLibrary } from '@/backend/media/photoPicking';
import { usePhoto } from '@/backend/media/usePhoto';
import { toneOf, type ToneKey } from '@/backend/models/tone';
import { Hex } from '@/design/shapes/Hex';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { toneForUserId } from '@/design/tokens/tones';
import { DText } from '@/design/type/DText';
import { BirthdayField } from '@/account/birthdays/BirthdayField';
import { type Birthday, signOf } from '@/account/birthdays/birthdayRules';
import { clearMyBirthday, setMyBirthday } from '@/account/birthdays/birthdays';
import { useMyBirthday } from '@/account/birthdays/useBirthday';
import { sharingCalls } from '@/presence/sharing/sharingCalls';
import { createSharingChoices, type SharingChoices } from '@/presence/sharing/sharingChoices';
import { useRooms } from '@/rooms/RoomsContext';
import { type Store, useStore } from '@/store';
import { IconBell, IconEye, IconPerson } from '@/ui/dev2/icons';
import { IconBin } from '@/ui/dev2/settings/icons';
import { Page } from '@/ui/dev2/settings/Page';
import { Pill, Pills } from '@/ui/dev2/settings/Pill';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Card, Group } from '@/ui/dev2/settings/surfaces';
import { Kicker, Note, Said, SectionTitle, Title } from '@/ui/dev2/settings/texts';
import { Toggle } from '@/ui/dev2/settings/toggles';
import { createMyPicture } from './myPicture';
import { PhotoHex } from './PhotoHex';

/**
 * Names for the sharing object's two kinds of call, in the same dotted form that `report` gets for
 * the birthday below.
 */
const REPORTED = { read: 'profile.readLayers', write: 'profile.sharePhoto' };

/** How others know the user: their picture, their birthday, their letter. */
export function ProfileScreen() {
  // Shared by the sign-out row only; the hook gives back a function, and nothing is signed out
  // until that row is pressed.
  const signOut = useAskedSignOut();
  // The initialiser function runs once per mount, so the stores inside stay the same across
  // renders. An object made anew on each render would lose the layers already read and set off the
  // reading effect below again.
  const [sharing] = useState(() => createSharingChoices(sharingCalls, REPORTED));
  return (
    <Page>
      <Title strong="Profile." />
      <Picture problem={sharing.problem} />
      <MyBirthday />
      <WhoSeesThePhoto sharing={sharing} />
      <LetterCard />
      <Group style={styles.rows}>
        <Row icon={IconEye} title="Who sees what" onPress={() => router.navigate('/beacon')} />
        <Row icon={IconBell} title="Notifications" onPress={() => router.navigate('/notifications')} />
        <Row danger icon={IconPerson} title="Sign out" chevron={false} onPress={() => void signOut()} />
        <Row
          danger
          icon={IconBin}
          title="Delete your account"
          chevron={false}
          onPress={() => router.navigate('/delete-account')}
        />
      </Group>
    </Page>
  );
}

/** `problem` is also that of who sees the picture. */
function Picture({ problem }: { problem: Store<string | null> }) {
  // Receives the store itself and not its value, because `createMyPicture` has to write to it as
  // well as this section read it.
  const { faint } = useDev2();
  const { profile, session, refreshProfile } = useAuth();
  const letter = useMyLetter();
  // Undefined without a profile. Together with null or an empty path, that hides the remove
  // button, as there is no picture to delete.
  const path = profile?.photo_path;
  // Kept for the life of the section, since it holds the queue of changes and the path left by the
  // last one. Made again on each render, it would let two uploads overlap and would forget which
  // file to replace.
  const [picture] = useState(() => createMyPicture({ setMyPhoto, clearMyPhoto, refreshProfile }, problem));
  // The store counts changes instead of holding a flag. With two under way it goes from 2 to 1
  // when the first ends, and the buttons stay disabled until it is 0.
  const isBusy = useStore(picture.busy) > 0;
  // An empty name falls back too, which `??` would let through.
  const name = profile?.display_name || 'You';
  const email = session?.user.email;

  // Runs from the hexagon as well as from the button. Only the button is disabled during an
  // upload, so a second choice can still arrive through the hexagon; `picture.set` then puts it
  // behind the first.
  async function choose() {
    const picked = await pickFromLibrary('square');
    // A result without `uri` holds no picture and changes nothing, and so does a press before the
    // profile is there. `path` may be out of date by now, which is why `picture` prefers the path
    // it remembers itself.
    if ('uri' in picked && profile) await picture.set(picked.uri, path);
  }

  return (
    <Stack>
      <View style={styles.head}>
        <PhotoHex large letter={letter} photoUri={usePhoto('avatars', path)} onPress={() => void choose()} />
        <View style={styles.words}>
          <DText s="title.sheet" numberOfLines={2}>
            {name}
          </DText>
          {!!email && (
            <DText s="small" color={faint} numberOfLines={1}>
              {email}
            </DText>
          )}
          <Pills style={styles.pills}>
            <Pill
              kind="ac"
              label={isBusy ? 'Uploading' : 'Change picture'}
              disabled={isBusy}
              onPress={() => void choose()}
            />
            {!!path && (
              <Pill
                kind="danger"
                icon={IconBin}
                iconOnly
                label="Remove picture"
                accessibilityLabel="Delete your profile picture"
                disabled={isBusy}
                onPress={() => void picture.clear(path)}
              />
            )}
          </Pills>
        </View>
      </View>
      <Said error>{useStore(problem)}</Said>
    </Stack>
  );
}

/**
 * Tells two kinds of absence apart: while `birthday` is undefined the field isn't drawn, whereas
 * null is passed to it as a birthday that isn't set.
 */
function MyBirthday() {
  const { birthday, reload } = useMyBirthday();
  const [said, setSaid] = useState<{ words: string; isError: boolean } | null>(null);

  // Null asks for deletion, a value for saving. Both ways share the steps below and differ only in
  // the call and in the word shown afterwards.
  async function change(value: Birthday | null) {
    // Takes the last message away first, so that an old "Saved." can't be read as the answer to
    // this attempt.
    setSaid(null);
    try {
      await (value ? setMyBirthday(value) : clearMyBirthday());
      // Comes after the awaited call, so the reload asks for the birthday only once the change has
      // gone through. A failed change skips it and the field keeps its value.
      reload();
      setSaid({ words: value ? 'Saved.' : 'Deleted.', isError: false });
    } catch (error) {
      report(error, 'profile.birthday');
      // The sentence passed here is the fallback for errors that `humanError` has no words of its
      // own for.
      const words = humanError(error, "Your birthday didn't save. Nothing changed. Try again.");
      setSaid({ words, isError: true });
    }
  }

  return (
    <Stack>
      <SectionTitle>Birthday</SectionTitle>
      {birthday !== undefined && (
        <BirthdayField
          value={birthday}
          aside={birthday && signOf(birthday.month, birthday.day)}
          onChange={(value) => void change(value)}
        />
      )}
      <Note>People you share a circle or chat with see the day and month, never the year.</Note>
      <Said error={said?.isError}>{said?.words}</Said>
    </Stack>
  );
}

/**
 * Joins two sources that arrive separately: the rooms from the context and the photo choice of
 * each from the sharing store. A row appears once both are known.
 */
function WhoSeesThePhoto({ sharing }: { sharing: SharingChoices }) {
  const { roomsWithCouple, loaded, failed } = useRooms();
  const layers = useStore(sharing.layers);
  const hasRooms = roomsWithCouple.length > 0;
  // Depends on whether there are rooms and not on the array, so a new array with rooms still in it
  // starts no further read. Without rooms nothing is asked.
  useEffect(() => {
    if (hasRooms) void sharing.readLayers();
  }, [sharing, hasRooms]);
  // Filters and maps in one pass. With two rooms and a choice for only one of them the result has
  // one row, so no switch shows a position that was never read. If rooms exist but no choice does,
  // the note below says that they are being read.
  const rooms = roomsWithCouple.flatMap(({ id, name }) => {
    const choice = layers.find(({ constellationId }) => constellationId === id);
    return choice ? [{ id, name, isOn: choice.photo }] : [];
  });
  return (
    <Stack>
      <SectionTitle sub="Where it's off, your letter and colour show instead.">Who sees your photo</SectionTitle>
      {rooms.length > 0 ? (
        <Group>
          {rooms.map(({ id, name, isOn }) => (
            <Row
              key={id}
              title={name}
              right={
                <Toggle
                  value={isOn}
                  label={`Show your photo in ${name}`}
                  onChange={(on) => void sharing.share(id, 'photo', on)}
                />
              }
            />
          ))}
        </Group>
      ) : (
        <Note>
          {hasRooms || !loaded || failed
            ? 'Reading your circles.'
            : "You're not in a circle yet, so nobody sees your photo."}
        </Note>
      )}
    </Stack>
  );
}

function LetterCard() {
  const { profile } = useAuth();
  const { muted } = useDev2();
  const letter = useMyLetter();
  // A stored tone wins. Without one, the tone is worked out from the display name, or from "You"
  // when that is missing or empty.
  const tone: ToneKey = profile?.hex_tone ? toneOf(profile.hex_tone) : toneForUserId(profile?.display_name || 'You');
  return (
    <Card style={styles.letter}>
      <Hex size={44} height={50} letterSize={17} tone={tone} letter={letter} />
      <View style={styles.words}>
        <Kicker>Your letter and colour</Kicker>
        <DText s="body.sm" color={muted}>
          Assigned once, never changes
        </DText>
      </View>
    </Card>
  );
}

/**
 * `words` serves both the head and the letter card. Its `minWidth: 0` lets the column shrink below
 * the width of its text, so that a long name or email is cut instead of pushing the row wider.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: space.g16, marginTop: space.g18 },
  words: { flex: 1, minWidth: 0, gap: space.g2 },
  pills: { marginTop: space.g8 },
  letter: { flexDirection: 'row', alignItems: 'center', marginTop: 28 },
  rows: { marginTop: space.g16 },
});
