/*
 * Draws the strip of people with moments from the last 24 hours, led by the user's own bubble and
 * its button for another one. Loaded moments are sorted into a board of own and others', while the
 * outbox is reduced to a single summary. That summary decides how the own bubble looks and, when a
 * moment is stuck, adds a line below the strip. A load error adds its text without taking the
 * strip away.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useAuth } from '@/account/AuthContext';
import { useMyLetter } from '@/account/useMyLetter';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { opens } from '@/presence/home/kit/opens';
import { IconPlus } from '@/ui/dev2/icons';
import { RoundButton } from '@/ui/parts/RoundButton';
import { SideStrip } from '@/ui/parts/SideStrip';
import { buildBoard, type MomentBoard, openingMoment } from './board/board';
import { MomentBubble } from './board/MomentBubble';
import { MomentRing, SendingRing } from './board/MomentRing';
import { useMoments } from './board/moments';
import { StuckLine } from './board/StuckLine';
import { useMomentOutbox } from './outbox/MomentOutboxContext';
import { bubbleState } from './outbox/outboxRules';

const PLUS = 22;

/** Who shows something: the user first, then everybody else. */
export function MomentsRow({ style }: { style?: StyleProp<ViewStyle> }) {
  const { warning } = useDev2();
  const { data, error } = useMoments('moments.row');
  const { items, live } = useMomentOutbox();
  const summary = bubbleState(items, live);
  // Until data arrives the board is empty, so the own bubble and its plus button can show from the
  // start.
  const board = data ? buildBoard(data.moments, data.people, data.seen) : { mine: [], others: [] };
  const me = data?.people.find(({ isSelf }) => isSelf);
  return (
    <View style={[styles.whole, style]}>
      <SideStrip
        margin={space.gutter}
        accessibilityLabel="Moments from the last 24 hours"
        contentContainerStyle={styles.row}
      >
        <Own board={board} summary={summary} me={me} />
        {board.others.map((author) => {
          // The ring gets one flag for each of this person's moments, lit while unseen: with only
          // the first of three seen, that is false, true, true. The bubble dims once `allSeen`
          // holds, and the spoken text tells the same to those who can't see the ring.
          const { userId, name, tone, items: shown, allSeen } = author;
          return (
            <MomentBubble
              key={userId}
              userId={userId}
              name={name}
              tone={tone}
              label={name}
              look={allSeen ? 'dim' : undefined}
              spoken={`${name}, ${allSeen ? 'all seen' : 'new moment'}`}
              onPress={opens(`/spark/${openingMoment(author)}`)}
            >
              <MomentRing lit={shown.map(({ seen }) => !seen)} />
            </MomentBubble>
          );
        })}
      </SideStrip>
      {summary.kind === 'stuck' && <StuckLine item={summary.item} />}
      {error !== null && (
        <DText s="small" color={warning} aria-live="assertive">
          We couldn't load moments. Try again.
        </DText>
      )}
    </View>
  );
}

type OwnProps = {
  board: MomentBoard;
  summary: ReturnType<typeof bubbleState>;
  /**
   * Undefined until people have loaded, or when none of them is marked as self; `Own` then falls
   * back to the session's user id, the letter from `useMyLetter` and gold.
   */
  me: { userId: string; name: string; tone: Parameters<typeof MomentBubble>[0]['tone'] } | undefined;
};

function Own({ board: { mine }, summary, me }: OwnProps) {
  const { accent, page, onAccent } = useDev2();
  const { session } = useAuth();
  const letter = useMyLetter();
  // Undefined when the user has no posted moments. It decides where a press leads: to this moment,
  // or to the composer.
  const [first] = mine;
  // Looked up by `summary.kind`, so a new kind needs an entry here. Sending and stuck change the
  // words and the look, but a press leads to the same place in all three.
  const shown = {
    sending: { label: 'Sending…', look: 'dim', spoken: 'Your moment is sending' },
    stuck: { label: 'Not sent', look: 'warning', spoken: "Your moment wasn't sent" },
    none: { label: 'Your moment', look: undefined, spoken: first ? 'See your moments' : 'Share a moment' },
  } as const;
  return (
    <View>
      <MomentBubble
        userId={me?.userId ?? session?.user.id ?? null}
        name={me?.name ?? letter}
        tone={me?.tone ?? 'gold'}
        {...shown[summary.kind]}
        onPress={opens(first ? `/spark/${first.id}` : '/spark/new')}
      >
        {summary.kind === 'sending' ? (
          <SendingRing progress={summary.progress} />
        ) : (
          <MomentRing lit={mine.map(() => true)} />
        )}
      </MomentBubble>
      <RoundButton
        look={{ size: PLUS, box: { backgroundColor: accent.base, borderWidth: 2, borderColor: page }, ink: onAccent }}
        label="Share another moment"
        onPress={opens('/spark/new')}
        style={styles.plus}
      >
        <IconPlus size={12} strokeWidth={2.4} color={onAccent} />
      </RoundButton>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { gap: space.g12 },
  row: { gap: space.g10 },
  plus: { position: 'absolute', top: 44, right: 2 },
});
