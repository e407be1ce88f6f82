/*
 * Creates the profile from a name, then adds the birthday and the picture in the background. Only
 * the name can hold the user up: its failure shows on the form, while a failure of the extras is
 * reported and the profile stays. The name field may be filled from the sign-in or from this
 * phone, as long as nobody has typed yet. The picture travels as a promise, so the form can be
 * sent before its file is ready.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report, reported } from '@/backend/client/report';
import { setMyPhoto } from '@/account/myPhoto';
import { pickFromLibrary } from '@/backend/media/photoPicking';
import { Enter } from '@/design/motion';
import { FormScroll } from '@/design/scroll/FormScroll';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import type { Birthday } from '../birthdays/birthdayRules';
import { setMyBirthday } from '../birthdays/birthdays';
import { useBusy } from '@/ui/useBusy';
import { useAuth } from '../AuthContext';
import { useJourney } from '../JourneyContext';
import {
  ob,
  ObBirthdayField,
  ObBody,
  ObConsent,
  ObField,
  ObGlass,
  ObHeadline,
  ObNote,
  ObStage,
  PrimaryPill,
  ProfileHex,
  StoryBars,
  useObInsets,
} from '../onboarding';
import { firstWord, fitName, givenNameOf, MAX_NAME } from '../profileName';
import { recall, remember } from '../rememberedFields';

/** Makes the profile that everybody else sees: a name and, for who likes, a picture and a birthday. */
export function RegisterScreen() {
  const { createProfile, refreshProfile } = useAuth();
  const { advance } = useJourney();
  const { top, bottom } = useObInsets();
  const lines = useRoomyLine();
  const [name, setName] = useState('');
  // photo is the file that is shown by now; newestPhoto gives the promise of the latest pick,
  // which may still be open.
  const { photo, newestPhoto, pick } = usePickedPhoto();
  const [birthday, setBirthday] = useState<Birthday | null>(null);
  const [error, setError] = useFailure();
  // The name arrives late, perhaps after the user began to type. With "An" in the field it stays
  // "An"; only an empty field takes the known name.
  useKnownName((known) => setName((typed) => typed || known));

  const { busy, press } = useBusy(async () => {
    setError(null);
    // Kept before the profile is made and not waited for, so useKnownName can offer the name again
    // even if creating it fails.
    void remember('givenName', name);
    advance('profile-created'); // before there is a profile, or the route guard would lead past the introduction
    const result = await createProfile(name);
    // Not awaited: the button is free again without waiting for an upload. newestPhoto is called
    // here, and not photo read, because a picture chosen just before may not have reached the
    // state yet.
    if (result.ok) void addToProfile({ birthday, photo: newestPhoto(), refreshProfile });
    else setError(humanError(result, result.message));
  });

  // While this is empty, the hexagon shows "?", the headline says "there" and the button is
  // disabled.
  const first = firstWord(name);
  return (
    <ObStage mode="profile">
      <FormScroll
        showsVerticalScrollIndicator={false}
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingTop: top, paddingBottom: bottom }]}
      >
        <View style={styles.bars}>
          <StoryBars count={4} index={3} track={0.3} nowPart={0} />
        </View>
        <View style={ob.centreProfile}>
          <Enter>
            <ProfileHex
              letter={first || '?'}
              uri={photo}
              onPick={pick}
              pickLabel={
                photo
                  ? 'Change your profile picture'
                  : 'Add a profile picture. Optional, your letter in your colour works just as well.'
              }
            />
          </Enter>
          <Enter index={1} style={[ob.afterHex, styles.headline]}>
            <ObHeadline
              center
              size={36}
              numberOfLines={lines}
              lead="Hi,"
              tail={`${first || 'there'}.`}
              style={styles.name}
            />
          </Enter>
          <Enter index={2}>
            <ObBody center>This hex is you, everywhere in Velmora.</ObBody>
          </Enter>
        </View>
        <Enter index={3} style={ob.profileForm}>
          <ObGlass strong>
            <View style={ob.fields}>
              <ObField
                label="Your name"
                ring
                error={error !== null}
                value={name}
                onChangeText={(typed) => {
                  setName(typed);
                  setError(null);
                }}
                maxLength={MAX_NAME}
                autoComplete="given-name"
                autoCapitalize="words"
                returnKeyType="done"
              />
              <ObBirthdayField value={birthday} onChange={setBirthday} />
              <PrimaryPill
                label={busy ? 'Creating…' : 'Looks good'}
                top="light"
                arrow
                working={busy}
                disabled={!first}
                onPress={press}
              />
            </View>
          </ObGlass>
          <View style={styles.notes}>
            {error !== null && <ObNote error>{error}</ObNote>}
            <ObConsent />
          </View>
        </Enter>
      </FormScroll>
    </ObStage>
  );
}

/** Calls back with the first name that the sign-in tells, or that was last given on this phone. */
function useKnownName(tell: (name: string) => void) {
  // The lookup runs again only when the id of the user changes. It may then call an older tell,
  // which does no harm here, because the caller's update gets the current name.
  const user = useAuth().session?.user;
  useEffect(() => {
    // Set on leaving or when another user comes in, so that a slow lookup for the earlier one no
    // longer reaches the form.
    let hasLeft = false;
    async function look() {
      // The sign-in goes first. The phone is read only if that has no name, and without either the
      // result is empty.
      const known = givenNameOf(user?.user_metadata) || (await recall('givenName')) || '';
      if (!hasLeft) tell(fitName(known));
    }
    void look();
    return () => void (hasLeft = true);
  }, [user?.id]);
}

/** The picture on the user's hexagon. It is still being written for a moment after the user chose it. */
function usePickedPhoto() {
  const [photo, setPhoto] = useState<string | null>(null);
  // A ref, because a new promise needs no new drawing and newestPhoto must see the latest one at
  // the moment it is called.
  const newest = useRef<Promise<string | null>>(Promise.resolve(null));
  function pick() {
    // Somebody who opens the library again and picks nothing keeps what they had: after picture A
    // and a second visit without a choice, the new promise resolves to A, or to null if there
    // never was one.
    const before = newest.current;
    newest.current = pickFromLibrary('square').then((picked) => ('uri' in picked ? picked.uri : before));
    // Shows the picture once its file is there. Until then the hexagon keeps the earlier one.
    void newest.current.then(setPhoto);
  }
  return { photo, newestPhoto: () => newest.current, pick };
}

type Extras = { birthday: Birthday | null; photo: Promise<string | null>; refreshProfile: () => Promise<void> };

/** Goes on when the screen has long left. A profile does without what fails here. */
async function addToProfile({ birthday, photo, refreshProfile }: Extras) {
  // Has its own catch, so that a birthday that cannot be saved does not cost the user the picture.
  if (birthday) await setMyBirthday(birthday).catch(reported('register.birthday'));
  // Waits here for a file that is still being written. Null means that none was chosen, and the
  // work ends.
  const file = await photo;
  if (!file) return;
  try {
    await setMyPhoto(file);
    // After the picture is set, so that the profile is read again with it. If setting it fails,
    // this is skipped and the failure reported.
    await refreshProfile();
  } catch (error) {
    report(error, 'register.photo');
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { flexGrow: 1 },
  bars: { paddingTop: 12, paddingHorizontal: 16 },
  headline: { alignSelf: 'stretch' }, // so that a long name ends in dots
  name: { paddingVertical: 5, marginVertical: -5 }, // its tight lines would cut off accents
  notes: { marginTop: 12, gap: 10 },
});
