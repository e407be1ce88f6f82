/*
 * Shows the finished story, each line beside a bar in its writer's colour, and offers to post it,
 * begin a sequel or leave. The caller owns all state: `isRead` goes to the wrapper around the
 * lines, while `busy`, `posted` and `error` shape only the foot. Nothing is sent from here; the
 * buttons just call back.
 */
import { StyleSheet, View } from 'react-native';
import { Enter } from '@/design/motion/Enter';
import { colourDistance } from '@/design/tokens/colourMaths';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { hexOf } from '@/games/kit/look/players';
import type { TriviaTheme } from '@/games/kit/look/triviaTheme';
import { StartPill } from '@/games/kit/trivia/triviaButtons';
import { TriviaLine } from '@/games/kit/trivia/TriviaLine';
import { EndHead, UntilRead } from '@/games/party/page/EndHead';
import { PartyPage } from '@/games/party/page/PartyPage';
import { QuietPill } from '@/games/party/page/QuietPill';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

type Props = {
  kicker: string;
  title: string;
  lines: readonly { person: GamePerson; body: string }[];
  isRead: boolean;
  /**
   * With null no line is the user's own, so each is read out under its writer's name.
   */
  me: string | null;
  /** Absent when there is nothing to post, or nowhere. */
  onPost?: () => void;
  /**
   * Keeps the button in place as a disabled confirmation, even when `onPost` is absent.
   */
  posted: boolean;
  onSequel: () => void;
  onDone: () => void;
  busy: boolean;
  error: string | null;
};

/** The writer's colour. A letter that is as light as the page has a dark ground, which shows there. */
function barOf(look: TriviaTheme, userId: string, me: string | null): string {
  // The colour farther from the page wins. With the letter at a distance of 10 and its ground at
  // 60 the bar takes the ground; when both are equal it takes the letter.
  const { fg, bg } = hexOf(look, userId, me);
  return colourDistance(fg, look.page) < colourDistance(bg, look.page) ? bg : fg;
}

/** Later lines come in together. */
const STAGGERED = 8;

export function ScStory({ kicker, title, lines, isRead, me, onPost, posted, onSequel, onDone, busy, error }: Props) {
  const t = useTrivia();
  // Posting and the sequel wait while `busy` is set, but Done stays open, so one can always leave.
  const foot = (
    <>
      {error && <TriviaLine tone="error">{error}</TriviaLine>}
      {(onPost || posted) && (
        <StartPill
          label={posted ? 'Posted to your circle' : 'Post to circle'}
          onPress={onPost}
          disabled={posted || busy}
        />
      )}
      <View style={styles.quiet}>
        <QuietPill label="Start a sequel" onPress={onSequel} disabled={busy} />
        <QuietPill label="Done" onPress={onDone} />
      </View>
    </>
  );
  // Lines are keyed by position, since one writer may have several. A screen reader gets the
  // writer and the text as one phrase, because the bar's colour alone tells it nothing.
  return (
    <PartyPage foot={foot}>
      <EndHead kicker={kicker} title={title} />
      <UntilRead isRead={isRead}>
        <View style={styles.lines}>
          {lines.map(({ person, body }, index) => (
            <Enter key={index} index={Math.min(index, STAGGERED)}>
              <View
                accessible
                role="group"
                accessibilityLabel={`${person.userId === me ? 'You' : person.name}: ${body}`}
                style={styles.line}
              >
                <View style={[styles.bar, { backgroundColor: barOf(t, person.userId, me) }]} />
                <GText size={18} lh={27} style={styles.body}>
                  {body}
                </GText>
              </View>
            </Enter>
          ))}
        </View>
      </UntilRead>
    </PartyPage>
  );
}

/**
 * The bar has no height of its own: a row stretches its children by default, so it grows with the
 * text beside it.
 */
const styles = StyleSheet.create({
  lines: { gap: 14 },
  line: { flexDirection: 'row', gap: 14 },
  bar: { width: 3, borderRadius: 2 },
  body: { flex: 1, minWidth: 0 },
  quiet: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center' },
});
