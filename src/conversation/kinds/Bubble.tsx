/*
 * Turns one chat line of whatever kind into the component that draws it. It first works out who
 * sent the line, and from that the colours, the pointed corner, the face, the name and the tick;
 * then a switch on the kind hands these on. Text, photo and voice lines get them together as
 * `parts`, expressions and attachments pick what they need, and cards, notices and the like do
 * without. A line without a sender counts as the user's own, so `senderOf` decides the look of all
 * that use it. Nothing is kept here between drawings.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PlanCard } from '@/calls/PlanCard';
import { useTheme } from '@/design/theme/ThemeContext';
import { ExpressionBubble } from '@/expressions/pictures/ExpressionBubble';
import type { LineSender } from '@/rooms/lineSender';
import { IconCalendar } from '@/ui/classic/icons';
import { AttachmentBubble } from '../attach/AttachmentBubble';
import type { Tick } from '../thread/ticks';
import { AccentCard } from './AccentCard';
import type { BubbleLine } from './bubbleLine';
import { othersLook, ownLook, pointed } from './bubbleParts';
import { callIcons } from './callIcons';
import { CheckInLine } from './CheckInLine';
import { DeletedLine } from './DeletedLine';
import { GameCard } from './GameCard';
import { InviteCard } from './InviteCard';
import { Notice } from './Notice';
import { PhotoLine } from './PhotoLine';
import { SenderFace } from './SenderFace';
import { KIT_FACE } from './senderGutter';
import { SenderName } from './SenderName';
import { StickerLine } from './StickerLine';
import { TimeWithStar } from './TimeWithStar';
import { UnknownLine } from './UnknownLine';
import { VoiceLine } from './VoiceLine';
import { WordsLine } from './WordsLine';

type Props = {
  m: BubbleLine;
  /** The answer to a check-in, as it is stored. */
  answered?: string | null;
  /**
   * Reaches check-in lines alone; it gets the answer in its stored form, not its label.
   */
  onAnswer?: (answer: string) => void;
  onHold?: () => void;
  /** A tap on a line that failed. */
  onRetry?: () => void;
  /** A tap on an attachment. */
  onOpen?: () => void;
  /** What a tap on the sender's face opens. */
  onWho?: { label: string; open: () => void };
  /**
   * Handed to the plan card and to no other kind.
   */
  onPlanChanged?: () => void;
  /** Off where a sender's face and name stand around the line already. */
  hasFace?: boolean;
  /** Outlines the user's own lines in place of filling them. */
  invert?: boolean;
  /** The line starts a run of one sender's lines. */
  first?: boolean;
  /**
   * Has an effect just on the first line of a run, and where the sender has a name.
   */
  showName?: boolean;
  avatarUri?: string | null;
  starred?: boolean;
  /** How far one of the user's own lines has come. */
  tick?: Tick | null;
  /** Hang on the lower edge of an attachment or a picture. */
  reactions?: ReactNode;
};

/** One line of a chat. */
export function Bubble({ m, invert = false, first = true, hasFace = true, showName = false, ...rest }: Props) {
  const { c } = useTheme();
  const { starred = false, reactions, onHold, onRetry, onOpen } = rest;
  // Undefined means the user's own line here, but also a kind that has no sender to show, such as
  // a notice. Those kinds ignore the look that is worked out below.
  const from = senderOf(m);
  const look = from ? othersLook(c) : ownLook(c, invert);
  // Somebody else's line gets no tick even if one is passed. The `||` also turns null and false
  // into undefined.
  const tick = (!from && rest.tick) || undefined;
  // The first line of a run has the face, later ones an empty space of the same width. With
  // `hasFace` off there is neither, so the line moves to the edge.
  const face =
    from && hasFace && (first ? <SenderFace from={from} photoUri={rest.avatarUri} onWho={rest.onWho} /> : <NoFace />);
  const name = from && first && showName && from.name && <SenderName from={from} />;
  // The start of a run points at its sender: top left for others, top right for the user. Later
  // lines keep the plain box.
  const box = first ? pointed(look.box, from ? 'TopLeft' : 'TopRight') : look.box;
  const parts = { look, box, face, name, starred, tick, onHold, onRetry };

  switch (m.kind) {
    case 'expression': {
      // An expression has no filled bubble behind its time, so the marks take their colours from
      // the theme and not from `look`.
      const marks = { starred, tick, color: c['text.faint'], readColor: c.gold };
      const time = <TimeWithStar time={m.meta} {...marks} />;
      return <ExpressionBubble m={m} avatar={face} {...{ name, time, reactions, starred, onHold }} />;
    }
    case 'deleted':
      return <DeletedLine body={m.body} meta={m.meta} self={m.self} />;
    case 'video':
    case 'file': {
      // The attachment gets both boxes and chooses between them itself. Its pointed corner is a
      // lower one, and it stays so for later lines of a run, as `first` is not asked here.
      const own = ownLook(c, invert);
      return (
        <AttachmentBubble
          m={m}
          avatar={face}
          sentBox={pointed(own.box, 'BottomRight')}
          receivedBox={pointed(othersLook(c).box, 'BottomLeft')}
          sentColor={own.ink}
          {...{ onOpen, onRetry, onHold, starred, tick, reactions }}
        />
      );
    }
    case 'card':
      return <AccentCard title={m.title} body={m.body} meta={m.meta} />;
    case 'plan': {
      // Just an id that is missing from `names` becomes 'them'; an empty name would pass through
      // `??` as it is.
      const nameOf = (userId: string) => m.names[userId] ?? 'them';
      const { plan, me, by, isAdmin } = m;
      return <PlanCard {...{ plan, me, by, isAdmin, nameOf }} onChanged={rest.onPlanChanged} />;
    }
    case 'game':
      // The key makes another game in the same place start afresh. Without it the new card would
      // show the old game's snapshot until its own came.
      return <GameCard key={m.card.gameId} card={m.card} me={m.me} names={m.names} />;
    case 'invite':
      // Keyed for the same reason: the state and the error of one invitation must not carry over
      // to the next.
      return <InviteCard key={m.messageId} messageId={m.messageId} card={m.card} me={m.me} names={m.names} />;
    case 'call': {
      const Icon = callIcons[m.icon];
      const color = c[m.missed ? 'rust' : 'text.faint'];
      return <Notice body={m.body} variant="micro" tabular color={color} icon={<Icon size={13} color={color} />} />;
    }
    case 'countdown': {
      const color = c['gold.text'];
      const icon = <IconCalendar size={14} color={color} />;
      return <Notice body={m.body} variant="meta" weight="600" tabular color={color} icon={icon} />;
    }
    case 'notice':
      return <Notice body={m.body} variant="meta" weight="600" color={c['text.muted']} />;
    case 'received':
      return <WordsLine {...parts} speaker={m.name || 'Someone'} body={m.body} meta={m.meta} quote={m.quote} />;
    case 'sent':
      return <WordsLine {...parts} body={m.body} meta={m.meta} quote={m.quote} pending={m.pending} />;
    case 'quoted':
      // Here `m.quote` is the bare text and its author stands apart in `m.who`, so the two are
      // joined into the shape that `WordsLine` takes.
      return <WordsLine {...parts} body={m.body} meta={m.meta} quote={{ who: m.who, text: m.quote }} />;
    case 'photo':
      return <PhotoLine {...parts} m={m} onOpen={onOpen} />;
    case 'voice':
      return <VoiceLine {...parts} m={m} isOutlined={invert} />;
    case 'sticker':
      return <StickerLine meta={m.meta} starred={starred} />;
    case 'flare':
      return <CheckInLine m={m} answered={rest.answered} onAnswer={rest.onAnswer} />;
    default:
      return <UnknownLine who={m.who} body={m.body} photoUri={rest.avatarUri} />;
  }
}

/**
 * Stands in for an expression that is not the user's but names no sender. Were it undefined, the
 * line would be drawn as the user's own.
 */
const STRANGER: LineSender = { who: '?', tone: 'neutral' };

/** Who sent a line; nothing for the user's own and for those without a face beside them. */
function senderOf(m: BubbleLine): LineSender | undefined {
  // A new kind with a sender needs a case here as well as in `Bubble`; otherwise it falls to the
  // default and looks like the user's own.
  switch (m.kind) {
    case 'expression':
      return m.self ? undefined : (m.from ?? STRANGER);
    case 'voice':
      // The line carries the sender's fields itself, so it serves as the sender.
      return m.self ? undefined : m;
    case 'received':
      return m;
    case 'photo':
    case 'video':
    case 'file':
      return m.from;
    default:
      return undefined;
  }
}

/** Keeps the later bubbles of a run in line with the first. */
const NoFace = () => <View style={styles.noFace} />;

/**
 * As wide as the face it stands in for; the two must change together.
 */
const styles = StyleSheet.create({ noFace: { width: KIT_FACE } });
