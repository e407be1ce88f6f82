/*
 * Lists the settings as two groups of rows, most of which only open another screen. The rows with
 * work of their own are small components here, so each subscribes to its own state: the header
 * photo and its deletion share the theme's `headerPhoto`, and read receipts have their own hook.
 * The owner row appears only after a check that runs when the screen gains focus.
 */
import { router, useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useAskedSignOut } from '@/account/useAskedSignOut';
import { chooseHeaderPhoto } from '@/design/theme/chooseHeaderPhoto';
import { forgetHeaderPhoto } from '@/design/theme/headerPhotoFiles';
import { useTheme } from '@/design/theme/ThemeContext';
import { useRooms } from '@/rooms/RoomsContext';
import { IconBell, IconCamera, IconCircles, IconHome, IconKey, IconLock, IconPerson, IconStar } from '@/ui/dev2/icons';
import { IconBin } from '@/ui/dev2/settings/icons';
import { Row } from '@/ui/dev2/settings/Row';
import { Stack } from '@/ui/dev2/settings/spacing';
import { Group } from '@/ui/dev2/settings/surfaces';
import { Said } from '@/ui/dev2/settings/texts';
import { Toggle } from '@/ui/dev2/settings/toggles';
import { checkOwner } from '../owner/ownerStats';
import { useReadReceipts } from './useReadReceipts';

/**
 * Returns a handler instead of navigating, so it can be called while rendering and acts on the
 * press. The path type is borrowed from `router.navigate`, which lets the compiler check these
 * paths like direct calls.
 */
const opens = (path: Parameters<typeof router.navigate>[0]) => () => router.navigate(path);

/** Every setting, and the way out. */
export function YouRows() {
  const email = useAuth().session?.user.email;
  const signOut = useAskedSignOut();
  const { chatDoodles, setChatDoodles } = useTheme();
  // Counts only requests that others sent and that are still open. Two incoming and one outgoing
  // pending connection give 2, shown as "2 asking to connect"; with 0 the row has no second line.
  const asking = useRooms().connections.filter(({ status, incoming }) => status === 'pending' && incoming).length;
  // False until the check has answered, so the row is added late rather than shown and taken away.
  const isOwner = useOwner();
  return (
    <Stack gap={12}>
      <Group>
        <Row icon={IconBell} title="Notifications" onPress={opens('/notifications')} />
        <Row icon={IconHome} title="Home layout" sub="Circle first or chat first" onPress={opens('/home-layout')} />
        <Row icon={IconLock} title="Data and history" sub="Kept for 30 days" onPress={opens('/beacon')} />
        <Row icon={IconKey} title="Devices" sub="Where you are signed in" onPress={opens('/devices')} />
      </Group>
      <Group>
        <Row
          icon={IconPerson}
          title="Profile"
          sub="Picture, birthday, phone and email"
          onPress={opens('/you-profile')}
        />
        <Row
          icon={IconCircles}
          title="People"
          sub={asking > 0 ? `${asking} asking to connect` : undefined}
          onPress={opens('/people')}
        />
        <HeaderPhoto />
        <DeleteHeaderPhoto />
        <ReadReceipts />
        <Row
          icon={IconStar}
          title="Chat background"
          sub="Doodles behind every chat, slowly changing colour. Kept on this phone."
          right={<Toggle value={chatDoodles} label="Chat background" onChange={setChatDoodles} />}
        />
        <Row icon={IconKey} title="Permissions" onPress={opens('/permissions/grants')} />
        <Row icon={IconLock} title="Terms and privacy" onPress={opens('/legal')} />
        {isOwner && <Row icon={IconStar} title="Owner view" onPress={opens('/admin')} />}
        <Row icon={IconPerson} title="Sign out" sub={email ?? 'This phone'} onPress={() => void signOut()} />
      </Group>
    </Stack>
  );
}

function HeaderPhoto() {
  const { headerPhoto, setHeaderPhoto } = useTheme();
  /** The old one goes once the new one has taken its place. */
  async function choose() {
    const picked = await chooseHeaderPhoto();
    // Nothing was chosen, so the present photo and its file stay as they are.
    if (!('uri' in picked)) return;
    setHeaderPhoto(picked.uri);
    // `headerPhoto` is still the value from the render in which the row was pressed, so this names
    // the old photo even though the new one has just been set.
    await forgetHeaderPhoto(headerPhoto);
  }
  return (
    <Row
      icon={IconCamera}
      title={headerPhoto ? 'Change header photo' : 'Choose a header photo'}
      sub="It stays on this phone"
      onPress={() => void choose()}
    />
  );
}

function DeleteHeaderPhoto() {
  const { headerPhoto, setHeaderPhoto } = useTheme();
  // Stands after the hook, which has to run on each render whether or not there is a photo.
  if (!headerPhoto) return null;
  function remove() {
    // The setting goes first, so the theme no longer points at the photo when it is forgotten. The
    // next line still has the old value from this render.
    setHeaderPhoto(null);
    void forgetHeaderPhoto(headerPhoto);
  }
  return <Row danger icon={IconBin} title="Delete header photo" onPress={remove} />;
}

function ReadReceipts() {
  // While `isOn` is null the row has no switch, as either position would claim something not
  // known. `problem` appears within the same row.
  const { isOn, problem, set } = useReadReceipts();
  return (
    <Row
      icon={IconLock}
      title="Read receipts"
      sub="Off: nobody sees when you have read their messages, and you do not see when they read yours."
      extra={<Said error>{problem}</Said>}
      right={isOn !== null && <Toggle value={isOn} label="Read receipts" onChange={(on) => void set(on)} />}
    />
  );
}

/**
 * Asks again on each focus, and once the account becomes ready while the screen is in focus. Any
 * answer other than "owner" counts as no.
 */
function useOwner(): boolean {
  const isReady = useAuth().status === 'ready';
  const [isOwner, setOwner] = useState(false);
  useFocusEffect(
    useCallback(() => {
      // Before the account is ready no check is made; the change of `isReady` gives a new
      // callback, which runs the effect again. `useCallback` keeps other renders from doing so.
      if (!isReady) return;
      // Cleared on blur, on unmount or before the next run, so that a late answer can't overwrite
      // a newer one.
      let isCurrent = true;
      void checkOwner().then((answer) => isCurrent && setOwner(answer === 'owner'));
      return () => void (isCurrent = false);
    }, [isReady]),
  );
  return isOwner;
}
