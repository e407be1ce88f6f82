/*
 * Lets a couple roll dice in one of four kinds and shows the newest roll above a strip of earlier
 * ones. The outer screen waits for the room and both people, then hands them to the inner one. A
 * press sends the roll to the server and reads the list again; the fresh roll arrives as the
 * newest, still unlanded, so the stage throws it with a sound. When the last die comes to rest,
 * the roll is marked as landed and its meaning appears. A roll of the partner's takes the same
 * path, but starts from the live feed.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Segmented } from '@/conversation/pages/Segmented';
import { RoomField } from '@/couples/kit/fields';
import { CoupleAwaited, isAwaited } from '@/couples/room/CoupleAwaited';
import { useCouple } from '@/couples/room/CoupleContext';
import { shortPairName } from '@/couples/room/pairName';
import { space } from '@/design/tokens/dev2Scales';
import { GameFrame, GMPrimary, GMSecondary } from '@/games/kit/frame/GameFrame';
import { GMChip, GMLabel, GMLine } from '@/games/kit/gm/gmTexts';
import { useAttempts } from '@/games/sessions/hub/attempts';
import { toPlace } from '@/games/sessions/live/roads';
import { refusalLine } from '@/games/sessions/model/refusals';
import { playGameSound } from '@/games/sessions/sound/gameSound';
import { useGameVoice } from '@/games/sessions/voice/useGameVoice';
import { VoicePill, voicePress } from '@/games/sessions/voice/VoicePill';
import { VoiceStrip } from '@/games/sessions/voice/VoiceStrip';
import { useDraft } from '@/rooms/drafts';
import { SideStrip } from '@/ui/parts/SideStrip';
import { RollStage } from './RollStage';
import {
  canAddChoice,
  CHOICE_LENGTH,
  choicesIn,
  type CoupleRoll,
  filledChoices,
  meaning,
  type RollKind,
  sumOf,
} from './rolls';
import { rollDice, rollOwnDice } from './rollsData';
import { useCoupleRolls } from './useCoupleRolls';

/**
 * The label names the segment, while the subtitle stands beside the pair's name in the frame. The
 * key also decides the server call: 'custom' goes through rollOwnDice, the other three through
 * rollDice.
 */
const KINDS: readonly { key: RollKind; label: string; subtitle: string }[] = [
  { key: 'date', label: 'Date night', subtitle: 'Date night' },
  { key: 'talk', label: 'Talk', subtitle: 'What to talk about' },
  { key: 'dice', label: 'Classic', subtitle: 'Classic dice' },
  { key: 'custom', label: 'Your own', subtitle: 'Your own choices' },
];

/**
 * The keys are text because they serve as segment values; roll() turns '3' into the number 3
 * before sending it.
 */
const COUNTS = [
  { key: '1', label: '1 die' },
  { key: '2', label: '2 dice' },
  { key: '3', label: '3 dice' },
] as const;

/**
 * What Dice may rely on: DiceScreen has checked the room, the user and the partner before it
 * passes them on.
 */
type Two = { roomId: string; me: string; myName: string; partner: { userId: string; name: string } };

/** Dice for a couple: what to do tonight, what to talk about, or who cooks. */
export function DiceScreen() {
  const { room, me, myName, partner, phase } = useCouple();
  // The key mounts a new Dice when the room changes. Without it the rolls in state would stay, and
  // withRolls would merge the next room's rolls into the list of the former one.
  if (room && me && partner) return <Dice key={room.id} roomId={room.id} me={me} myName={myName} partner={partner} />;
  return (
    <GameFrame title="Dice">
      {isAwaited(phase) && <CoupleAwaited />}
      {(phase === 'waiting' || phase === 'none') && (
        <>
          <GMLine>Your partner needs to join first.</GMLine>
          <GMSecondary label="Back to games" onPress={() => toPlace('games')} />
        </>
      )}
    </GameFrame>
  );
}

/**
 * Object() turns null or undefined into an empty object, so reading the message can't throw here.
 * The limits in the sentence repeat MOST_CHOICES and CHOICE_LENGTH from the rolls model and must
 * change with them.
 */
const rollError = (error: unknown): string | null =>
  String((Object(error) as { message?: unknown }).message).includes('bad_choices')
    ? 'Write two to six choices, each up to 40 characters.'
    : refusalLine(error);

function Dice({ roomId, me, myName, partner }: Two) {
  const [kind, setKind] = useState<RollKind>('date');
  const [count, setCount] = useState<(typeof COUNTS)[number]['key']>('2');
  // Kept per room as JSON text and parsed again on each render. An empty or broken draft yields
  // two blank fields, so there is no separate first state to set up.
  const [draft, setDraft] = useDraft(`dice:own:${roomId}`);
  const choices = choicesIn(draft);
  const filled = filledChoices(choices);
  const rolls = useCoupleRolls(roomId);
  const { busy, error, run } = useAttempts();
  const voice = useGameVoice('couple', roomId, me);
  const [isStripOpen, setStripOpen] = useState(false);
  const [newest, ...earlier] = rolls.list;
  // With no rolls this compares undefined with null and is false, which doesn't matter: the stage
  // then returns its empty line before it looks at the flag.
  const hasLanded = newest?.id === rolls.landed;
  // A live roll can arrive before the first read is over. Waiting for isRead keeps it silent,
  // since that read lays the newest roll down without a throw.
  useThrowSound(newest && !hasLanded && rolls.isRead ? newest.id : null);

  const whoOf = ({ rolledBy }: CoupleRoll) => (rolledBy === me ? 'You' : partner.name);
  const nameOf = (user: string) => (user === me ? myName : user === partner.userId ? partner.name : 'Someone');
  // The attempt covers both the roll and the read after it; a refusal by the server reaches
  // rollError, which picks the sentence to show.
  const roll = () =>
    void run({
      where: 'couples.dice.roll',
      fallback: "The dice didn't roll. Try again.",
      sentenceOf: rollError,
      async act() {
        // Own choices go out trimmed and without blanks, so a face counts places among the filled
        // ones: with "Suya", "" and "Amala", face 2 means "Amala".
        await (kind === 'custom' ? rollOwnDice(roomId, filled) : rollDice(roomId, kind, Number(count)));
        // Shows the roll even if the live feed is late; when both bring it, withRolls keeps one by
        // id. A failed read is caught and reported in latestOf, so it can't pass for a failed
        // roll.
        await rolls.read();
      },
    });
  // Called by the stage once the last die lies. Setting landed to the newest id makes hasLanded
  // true, which reveals the meaning and takes the callback away from the dice.
  const land = () => {
    if (!newest) return;
    playGameSound('reveal');
    rolls.land(newest.id);
  };
  // The stage's key changes when a roll is laid down without a throw, so the dice mount again
  // already at rest; a thrown roll leaves the key alone. For own choices the button needs two that
  // are filled: "Suya" and a field of spaces count as one.
  return (
    <GameFrame
      title="Dice"
      subtitle={`${shortPairName(myName, partner.name)} · ${KINDS.find(({ key }) => key === kind)?.subtitle}`}
      right={
        <VoicePill
          voice={voice}
          open={isStripOpen && voice.status !== 'off'}
          onPress={voicePress(voice, setStripOpen)}
          nameOf={(user) => (user === partner.userId ? partner.name : null)}
        />
      }
      foot={
        <>
          {error && <GMLine tone="error">{error}</GMLine>}
          <GMPrimary
            label={busy ? 'Rolling…' : 'Roll the dice'}
            disabled={busy || (kind === 'custom' && filled.length < 2)}
            onPress={roll}
          />
        </>
      }
    >
      <VoiceStrip voice={voice} me={me} nameOf={nameOf} open={isStripOpen} onClose={() => setStripOpen(false)} bare />
      <Segmented options={KINDS} value={kind} onChange={setKind} />
      {kind === 'custom' && <OwnChoices choices={choices} onChange={(next) => setDraft(JSON.stringify(next))} />}
      {kind === 'dice' && <Segmented tight options={COUNTS} value={count} onChange={setCount} />}
      {rolls.isRead && (
        <RollStage
          key={rolls.laid} // or it would be thrown
          roll={newest}
          who={newest ? whoOf(newest) : ''}
          mine={newest?.rolledBy === me}
          landed={hasLanded}
          rolling={busy}
          onLanded={land}
        />
      )}
      {earlier.length > 0 && (
        <View style={styles.earlier}>
          <GMLabel>Earlier rolls</GMLabel>
          <SideStrip margin={space.gutter} contentContainerStyle={styles.chips}>
            {earlier.slice(0, 6).map((each) => (
              <GMChip key={each.id} label={`${whoOf(each)} · ${each.kind === 'dice' ? sumOf(each) : meaning(each)}`} />
            ))}
          </SideStrip>
        </View>
      )}
    </GameFrame>
  );
}

/** Heard once for each roll that is thrown. */
function useThrowSound(thrown: string | null) {
  // An effect event, so the effect below can call it without listing it as a dependency.
  const play = useEffectEvent(() => {
    if (thrown !== null) playGameSound('dice_throw');
  });
  // Depends on the id alone: going from null to 'b' plays the sound, a render with 'b' again
  // doesn't, and going from 'b' to null runs the effect in silence.
  useEffect(play, [thrown]);
}

const PLACEHOLDERS = ['Suya', 'Amala'];

/**
 * Holds no state: each edit passes the whole new list up, and it comes back through the draft.
 * Keys by place work because choices are added and removed at the end. Removal stops at two, since
 * choicesIn would replace a shorter list with two blanks and lose the text left in it.
 */
function OwnChoices({ choices, onChange }: { choices: readonly string[]; onChange: (choices: string[]) => void }) {
  return (
    <View style={styles.choices}>
      {choices.map((choice, at) => (
        <RoomField
          key={at}
          label={`Choice ${at + 1}`}
          value={choice}
          maxLength={CHOICE_LENGTH}
          placeholder={PLACEHOLDERS[at] ?? 'Anything'}
          onChangeText={(text) => onChange(choices.with(at, text))}
        />
      ))}
      <View style={styles.buttons}>
        {canAddChoice(choices) && (
          <GMSecondary label="Add a choice" onPress={() => onChange([...choices, ''])} style={styles.half} />
        )}
        {choices.length > 2 && (
          <GMSecondary label="Remove the last" onPress={() => onChange(choices.slice(0, -1))} style={styles.half} />
        )}
      </View>
    </View>
  );
}

/**
 * A zero basis with equal growth gives two buttons the same width, and lets a single one fill the
 * row.
 */
const styles = StyleSheet.create({
  earlier: { gap: 10, marginTop: 10 },
  chips: { gap: 8 },
  choices: { gap: 10 },
  buttons: { flexDirection: 'row', gap: 10 },
  half: { flexGrow: 1, flexBasis: 0 },
});
