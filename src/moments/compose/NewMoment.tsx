/*
 * Sets up the making of one moment and shows the view that fits its state. It creates one composer
 * and one audience loader for as long as it is mounted, and hands the composer what it needs from
 * outside: cropping, the outbox's share and the way out. The composer's kind then picks the page
 * for words or for media, and its "open" lays the camera or the audience list over it. The people
 * are loaded once the rooms are there, and again when the set of rooms changes.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuth } from '@/account/AuthContext';
import { useMyLetter } from '@/account/useMyLetter';
import { cropMomentPhoto } from '@/backend/media/photoPicking';
import { dropCached } from '@/backend/media/videoCache';
import { CAPTION_MAX } from '@/backend/models/momentLimits';
import { KeyboardLift } from '@/design/scroll/KeyboardLift';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { Reach } from '@/platform/keys/reach';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { useBack, useHardwareBack } from '@/ui/back';
import { audienceLabel, reachablePeople, wantedPeople } from '../audience/audience';
import { createAudienceLoader } from '../audience/audienceLoader';
import { loadAudience } from '../audience/loadAudience';
import { WhoSeesIt } from '../audience/WhoSeesIt';
import { MomentCamera } from '../edit/MomentCamera';
import { cancelVideoCrop, cropVideo, isVideoCropAvailable } from '../edit/videoCrop';
import { useMomentOutboxStores } from '../outbox/MomentOutboxContext';
import { type Composer, createComposer } from './composer';
import type { MomentKind } from './composerState';
import { KindPill } from './KindPill';
import { MediaView } from './MediaView';
import { MomentCanvas } from './MomentCanvas';

/**
 * Asked once when the module loads. Composer and media page get the same answer, so no control is
 * offered that the composer was told it can't serve.
 */
const canCut = isVideoCropAvailable();

/** Where one moment is made. It is sent in the background, once the user has shared it. */
export function NewMoment({ kind }: { kind: MomentKind }) {
  const rooms = useRoomStores();
  const { share } = useMomentOutboxStores();
  const back = useBack();
  // Goes back if there is somewhere to go. Otherwise it replaces this screen, so that it doesn't
  // stay in the history behind the next one.
  const leave = () => (back.show ? back.go() : router.replace('/sky'));
  // The initialiser runs on the first render only, but the rooms are read inside the callback, so
  // a later load works with the rooms of that moment.
  const [people] = useState(() => createAudienceLoader(() => loadAudience(rooms.allRooms.get())));
  // Also made once, so the kind passed in is just the starting kind, and what is handed over here
  // stays that of the first render.
  const [composer] = useState(() =>
    createComposer(kind, {
      people,
      canCut,
      cropPhoto: cropMomentPhoto,
      cropVideo,
      cancelVideoCrop,
      dropVideo: dropCached,
      share,
      leave,
    }),
  );
  useHardwareBack(() => {
    // Read before closing, since afterwards it could no longer tell whether something was open.
    // True says that this press was used up by closing it; false leaves the press to go back.
    const isCovered = composer.state.get().open !== null;
    composer.close();
    return isCovered;
  });
  // One string, such as "a,b", so the effect below compares contents. A new array with the same
  // ids in the same order doesn't load the people again.
  const roomIds = useStore(rooms.allRooms)
    .map(({ id }) => id)
    .join();
  // What start returns goes to React as the effect's cleanup.
  useEffect(() => composer.start(), [composer]);
  const hasRooms = useStore(rooms.loaded);
  useEffect(() => {
    // Waits for the rooms, as the people are worked out from them. The rejection is dropped here
    // because the views read hasFailed from the loader's state.
    if (hasRooms) people.start().catch(() => {});
  }, [people, hasRooms, roomIds]);

  // Renamed because the prop "kind" is merely the starting one; this is the kind as it stands.
  const { kind: now, audience, open } = useStore(composer.state);
  const { data, hasFailed } = useStore(people.state);
  // The camera is left out for words even if it is marked as open. The audience list can lie over
  // either page, and its retry starts the same loader again.
  return (
    <View style={styles.whole}>
      {now === 'text' ? (
        <Reach isInFront={open === null}>
          <Canvas composer={composer} data={data} hasFailed={hasFailed} onClose={leave} />
        </Reach>
      ) : (
        <MediaView
          composer={composer}
          canCut={canCut}
          audience={audienceLabel(audience, data?.rooms ?? [])}
          onClose={leave}
        />
      )}
      {open === 'camera' && now !== 'text' && (
        <MomentCamera
          kind={now}
          onDone={composer.fromCamera}
          onClose={composer.close}
          onRefused={composer.fromCameraRefused}
        />
      )}
      {open === 'who' && (
        <WhoSeesIt
          audience={audience}
          setAudience={composer.setAudience}
          loaded={data}
          loadError={hasFailed}
          retry={() => void people.start().catch(() => {})}
          onDone={composer.close}
        />
      )}
    </View>
  );
}

/**
 * Taken from the loader's own state, so data and hasFailed keep its types without being written
 * out twice.
 */
type CanvasProps = { composer: Composer; onClose: () => void } & ReturnType<
  ReturnType<typeof createAudienceLoader>['state']['get']
>;

/** The composer for words. */
function Canvas({ composer, data, hasFailed, onClose }: CanvasProps) {
  const { session } = useAuth();
  const { bottom } = useSafeAreaInsets();
  const name = useMyLetter();
  const text = useStore(composer.text);
  const { audience, font, ground, isWaiting, error } = useStore(composer.state);
  // Empty both while loading and when there is nobody; the loading flag passed below tells the two
  // apart.
  const people = data ? reachablePeople(data.rooms, data.blocked) : [];
  const share = () => {
    Keyboard.dismiss();
    void composer.share();
  };
  // An error from the composer goes before a failed load. If people were loaded earlier and a new
  // load fails, they stay listed and the failure is shown with them. A person without a known tone
  // gets "ink".
  return (
    <KeyboardLift clearance={bottom}>
      <Dev2Scope>
        <MomentCanvas
          author={{ userId: session?.user.id ?? null, name }}
          body={text}
          onBody={composer.write}
          maxLength={CAPTION_MAX}
          kinds={
            <KindPill
              value="text"
              onChange={(next) => {
                // Before the switch, because choosing another kind takes this page and its focused
                // field away.
                Keyboard.dismiss();
                composer.choose(next);
              }}
            />
          }
          preset={audience.mode}
          onPreset={composer.choosePreset}
          people={people.map((person) => ({ ...person, tone: data?.tones.get(person.userId) ?? 'ink' }))}
          included={data ? wantedPeople(audience, data.rooms, data.blocked) : new Set()}
          onPerson={composer.togglePerson}
          loading={!data && !hasFailed}
          failed={error ?? (hasFailed ? "We couldn't load your people. Try again." : null)}
          busy={isWaiting}
          onShare={share}
          font={font}
          onFont={composer.changeFont}
          ground={ground}
          onGround={composer.setGround}
          onClose={onClose}
        />
      </Dev2Scope>
    </KeyboardLift>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
