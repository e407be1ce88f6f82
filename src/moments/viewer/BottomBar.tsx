/*
 * Lays the foot of the viewer over the moment: a caption that has no place on the picture, the
 * count of those who have seen it, and the buttons. The author gets a button to share another
 * moment; everyone else, and also the case where the author is not known, gets a reply and a
 * check-in. The reply goes to the private chat with the author if there is one, while the check-in
 * names the moment's own room.
 */
import { StyleSheet, Text as PlainText, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { type } from '@/design/tokens/typeScale';
import { Text } from '@/design/type/Text';
import { opens } from '@/presence/home/kit/opens';
import type { RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { fontFace } from '../momentLook';
import { momentWords, type Spark } from '../spark';
import { Pill } from './Pill';
import { useBarGround } from './useBarGround';
import { useSeenCount } from './useSeenCount';

type Props = { moment: Spark; author: RoomPerson | null };

/** What one can do about a moment. */
export function BottomBar({ moment, author }: Props) {
  const { c } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const replyRoom = useReplyRoom(moment, author);
  const seen = useSeenCount(moment, author);
  // Keeps words from showing twice: a text moment is nothing but its words and draws them itself,
  // and a caption with a point is drawn on the picture. A photo with a caption but no point is the
  // case left for this bar.
  const words = moment.kind !== 'text' && !moment.captionAt ? momentWords(moment) : null;
  // useBarGround is a hook although it is called inside the style list, so no early return may be
  // put above this one.
  return (
    <View style={[styles.bar, { paddingBottom: bottom + space[9] }, useBarGround(moment)]}>
      {!!words && (
        <PlainText
          style={[
            styles.words,
            { fontFamily: fontFace(moment.font).face, fontSize: type.body.size, lineHeight: type.body.lineHeight },
            { color: c['ink.on'] },
          ]}
        >
          {words}
        </PlainText>
      )}
      {seen && (
        <Text variant="micro" tabular color={c['ink.on']}>
          {`Seen by ${seen.seen} of ${seen.total}`}
        </Text>
      )}
      <View style={styles.pills}>
        {author?.isSelf ? (
          <Pill filled label="Share another moment" onPress={opens('/spark/new')} />
        ) : (
          <>
            <Pill filled label="Reply in chat" onPress={opens(`/thread/${replyRoom}`)} />
            <Pill label="Send a check-in" onPress={opens(`/flare?room=${moment.constellationId}`)} />
          </>
        )}
      </View>
    </View>
  );
}

/** The chat with the author alone, when there is one. */
function useReplyRoom({ constellationId }: Spark, author: RoomPerson | null): string {
  const { connections } = useRooms();
  // An accepted connection may still have no room, and then it is passed over.
  const connection = connections.find(
    ({ status, userId, roomId }) => status === 'accepted' && roomId && userId === author?.userId,
  );
  // Without a private chat the reply goes to the room that the moment was shared in, so the button
  // has somewhere to lead in either case.
  return connection?.roomId ?? constellationId;
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    alignItems: 'center',
    gap: space[6],
    paddingTop: space[7],
    paddingHorizontal: space.gutter,
  },
  words: { textAlign: 'center' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space[4], maxWidth: '100%' },
});
