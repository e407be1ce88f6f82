/*
 * Shows one past call as a row, with buttons to call back when it was between two people. The
 * other person is worked out from the log and gives the title and tone, while a group call takes
 * its title from the room. What the row says about the call, its icon and whether it counts as
 * missed come from `callView`. A press on the row navigates from here, but calling back is left to
 * the parent through `onCallBack`.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import type { CallLog } from '@/backend/models/callLog';
import { callIcons } from '@/conversation/kinds/callIcons';
import { Press } from '@/design/motion';
import { useTheme } from '@/design/theme/ThemeContext';
import { useTick } from '@/design/theme/useTick';
import { control, icon, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useRooms } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { Hex } from '@/ui/classic/Hex';
import { IconPhone, IconVideo } from '@/ui/dev2/icons';
import type { Icon } from '@/ui/icon';
import { stampOf } from '@/backend/models/time';
import { RoundButton } from '@/ui/parts/RoundButton';
import { useCalls } from '../CallContext';
import type { CallEntry } from '../callEntries';
import type { CallTarget } from '../callTarget';
import { callView, callWithout } from '../callView';

/**
 * `nameOf` may answer null for somebody whose name isn't known, and the row then falls back to a
 * general word.
 */
type Props = {
  entry: CallEntry;
  me: string | null;
  nameOf: (userId: string) => string | null;
  onCallBack: (target: CallTarget, media: 'audio' | 'video') => void;
};

/** One call. A press on it opens the chat of its room. */
export function CallRow({ entry: { roomId, log }, me, nameOf, onCallBack }: Props) {
  const { c } = useTheme();
  const { allRooms, connections } = useRooms();
  // Between 'a' and 'b', with 'a' as the user, this is 'b' whoever called. When it is null, the
  // title becomes 'Someone' and the call-back buttons are left out.
  const other = log.group ? null : otherIn(log, me);
  // Uses `||` so that an empty name falls through to the general word, as a missing one does.
  const title = log.group
    ? allRooms.find(({ id }) => id === roomId)?.name || 'A circle'
    : (other && nameOf(other)) || 'Someone';
  // Only connections bring a tone of their own. Anybody else gets 'ink'.
  const tone = log.group ? 'gold' : (connections.find(({ userId }) => userId === other)?.tone ?? 'ink');
  // The view is built from what `callWithout` leaves of the log, whereas the title and the buttons
  // use the log as it came.
  const view = callView(callWithout(log, useStore(useCalls().blocked)), me, nameOf);
  const time = stampOf(log.startedAt, useTick());
  const Glyph = callIcons[view.icon];
  const faint = c[view.missed ? 'rust' : 'text.faint'];
  // Does nothing without another person. The target carries no group mark, and the title goes
  // along as its name.
  const call = (media: 'audio' | 'video') => other && onCallBack({ id: roomId, name: title, toUser: other }, media);
  // In the detail line, the spaces inside the time and the one before the dot don't break, so a
  // long line can wrap after the dot but not in the middle of the time.
  return (
    <View style={styles.row}>
      <Press
        accessibilityRole="button"
        accessibilityLabel={`${title}. ${view.detail}, ${time}`}
        onPress={() => router.push(`/thread/${roomId}`)}
        style={styles.main}
      >
        <Hex letter={title} tone={tone} size={32} />
        <View style={styles.words}>
          <Text variant="body" numberOfLines={1} color={c[view.missed ? 'rust' : 'text.primary']}>
            {title}
          </Text>
          <View style={styles.detail}>
            <View style={styles.icon}>
              <Glyph size={12} color={faint} />
            </View>
            <Text variant="meta" tabular numberOfLines={3} color={faint} style={styles.line}>
              {`${view.detail}\u00A0· ${time.replaceAll(' ', '\u00A0')}`}
            </Text>
          </View>
        </View>
      </Press>
      {other && (
        <>
          <CallBack label={`Call ${title}`} icon={IconPhone} onPress={() => call('audio')} />
          <CallBack label={`Video call ${title}`} icon={IconVideo} isGold onPress={() => call('video')} />
        </>
      )}
    </View>
  );
}

/** Whom the user called, or who called them. */
const otherIn = ({ caller, people }: CallLog, me: string | null): string | null =>
  caller === me ? (people.find((person) => person !== me) ?? null) : caller;

type CallBackProps = { label: string; icon: Icon; isGold?: boolean; onPress: () => void };

/**
 * A gold button has border and glyph in the same colour. The plain one has a quieter border than
 * its glyph.
 */
function CallBack({ label, icon: Glyph, isGold = false, onPress }: CallBackProps) {
  const { c } = useTheme();
  const ink = c[isGold ? 'gold' : 'text.primary'];
  const box = { borderWidth: control.hairline, borderColor: c[isGold ? 'gold' : 'rule.strong'] };
  return (
    <RoundButton look={{ size: control.chipMinHeight, box, ink, reach: 50 }} label={label} onPress={onPress}>
      <Glyph size={icon.sm} color={ink} />
    </RoundButton>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets the middle shrink, so a long title is cut short instead of
 * pushing the buttons out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[5] },
  main: {
    flex: 1,
    minWidth: 0,
    minHeight: control.touchMin + space[5],
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[6],
    paddingVertical: space[4],
  },
  words: { flex: 1, minWidth: 0 },
  detail: { flexDirection: 'row', gap: space[2] },
  icon: { marginTop: 2 }, // beside the first line
  line: { flexShrink: 1 },
});
