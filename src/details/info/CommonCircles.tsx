/*
 * Lists the circles that the user shares with one other person, each row opening that circle's
 * chat. The user's own circles come from the rooms store, and their ids are sent off to learn
 * which of them the other is in. The answer only filters the local list, so names and order stay
 * those of the store.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { counted } from '@/counted';
import { commonRoomIds } from '@/rooms/commonRooms';
import { groupsOutsideCouples } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { IconPerson } from '@/ui/dev2/icons';
import { xs } from '../kit/chatx';
import { AppIcon, GlassList, GlassRow, LoadingRows } from '../kit/rows';
import { XKicker, XLine } from '../kit/texts';

/** The circles that the user and somebody else are both in. */
export function CommonCircles({ userId, name }: { userId: string; name: string }) {
  const circles = groupsOutsideCouples(useRooms().allRooms);
  // The ids are joined to a string because the effect compares its dependencies by identity. A
  // fresh array on each render would start the request again each time.
  const common = useCommonIds(userId, circles.map(({ id }) => id).join(','));
  // While `common` is null nothing matches, so `shared` is empty. The rendering therefore checks
  // `common` too, to tell waiting from having no circle in common.
  const shared = circles.filter(({ id }) => common?.includes(id));
  const count = counted(shared.length, 'circle');
  return (
    <>
      <XKicker style={styles.kicker}>{shared.length > 0 ? `${count} in common` : 'Circles in common'}</XKicker>
      {common === null && <LoadingRows rows={1} top={0} />}
      {common !== null && shared.length === 0 && <XLine>You and {name} aren't in a circle together.</XLine>}
      {shared.length > 0 && (
        <GlassList>
          {shared.map((circle, index) => (
            <GlassRow
              key={circle.id}
              icon={<AppIcon icon={IconPerson} />}
              label={circle.name}
              chevron
              last={index === shared.length - 1}
              onPress={() => router.navigate(`/thread/${circle.id}`)}
            />
          ))}
        </GlassList>
      )}
    </>
  );
}

/**
 * Returns null until a first answer is in.
 */
function useCommonIds(userId: string, key: string): readonly string[] | null {
  const [ids, setIds] = useState<string[] | null>(null);
  useEffect(() => {
    let isCurrent = true;
    // Undoes the join: "a,b" becomes two ids. The empty key needs its own case, since splitting an
    // empty string gives one empty id and not an empty list.
    const wanted = key === '' ? [] : key.split(',');
    // Drops an answer that arrives after the person or the circles changed, or after unmounting.
    // Otherwise a slow old answer could replace a newer one.
    const take = (found: string[]) => isCurrent && setIds(found);
    const release = eachTimeOnline(() => commonRoomIds(userId, wanted).then(take, reported('contactInfo.common')));
    return () => {
      release();
      isCurrent = false;
    };
  }, [userId, key]);
  return ids;
}

const styles = StyleSheet.create({ kicker: { marginTop: xs.section, marginBottom: 10 } });
