/*
 * Draws an emoji, GIF or sticker message straight into the chat, on the right for the user's own
 * and on the left beside an avatar for others. The line's type decides the picture, its size and
 * whether a source is credited under it. A press on emoji raises a counter that is passed down to
 * the glyphs, while a hold opens the message's menu. Screen readers get one sentence for the whole
 * picture, built from the same line.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { heldMenu } from '@/platform/keys/heldMenu';
import { AnimatedEmoji } from '../emoji/AnimatedEmoji';
import type { Expression, ExpressionLine } from '../expression';
import { EXPRESSION } from '../expressionSizes';
import { GiphyPicture } from './GiphyPicture';
import { PackArt } from './PackArt';
import { StickerPhoto } from './StickerPhoto';

/**
 * Shorter than React Native's own long press of 500 ms.
 */
const HOLD_MS = 280;

type Props = {
  m: ExpressionLine;
  /** Opens what can be done with the message. */
  onHold?: () => void;
  /** Stands beside the lines of others. */
  avatar?: ReactNode;
  name?: ReactNode;
  time?: ReactNode;
  /** Hang on the picture's lower edge. */
  reactions?: ReactNode;
  /**
   * Changes only the spoken label here; nothing is drawn for it.
   */
  starred?: boolean;
};

/** An expression as a line of a chat, without a bubble around it. */
export function ExpressionBubble({ m, onHold, avatar, name, time, reactions, starred = false }: Props) {
  const { c } = useTheme();
  // A counter and not a flag, so that each tap hands the glyphs a new value.
  const [replay, setReplay] = useState(0);
  // Undefined for emoji, pack and photo stickers, whose foot then holds just the time.
  const source = sources[m.what.type];
  return (
    <View style={m.self ? styles.own : styles.other}>
      {!m.self && avatar}
      <View style={[styles.column, m.self && styles.toTheRight]}>
        {name}
        <Pressable
          accessibilityRole="image"
          accessibilityLabel={spoken(m, starred)}
          accessibilityHint={onHold && 'Hold to reply, keep or copy'}
          delayLongPress={HOLD_MS}
          {...heldMenu(onHold)}
          onPress={m.what.type === 'emoji' ? () => setReplay(replay + 1) : undefined}
        >
          <Picture what={m.what} uri={m.uri ?? null} replay={replay} />
        </Pressable>
        {reactions}
        <View style={styles.foot}>
          {source && (
            <Text aria-hidden variant="micro" color={c['text.faint']}>
              {source} ·
            </Text>
          )}
          {time}
        </View>
      </View>
    </View>
  );
}

const sources: Partial<Record<Expression['type'], string>> = {
  gif: 'GIF via GIPHY',
  'giphy-sticker': 'Sticker via GIPHY',
};

/**
 * Gives, for example, "Someone, 7:05, starred. GIF: Waving, GIF via GIPHY". The source is part of
 * the sentence because the visible one in the foot is hidden from screen readers.
 */
function spoken({ self, from, meta, body, what }: ExpressionLine, starred: boolean): string {
  const who = self ? 'You' : (from?.name ?? 'Someone');
  const source = sources[what.type];
  return `${who}, ${meta}${starred ? ', starred' : ''}. ${body}${source ? `, ${source}` : ''}`;
}

type PictureProps = { what: Expression; uri: string | null; replay: number };

function Picture({ what, uri, replay }: PictureProps) {
  const { c } = useTheme();
  switch (what.type) {
    case 'emoji':
      // The same emoji may occur twice in a line, so the key is the position and not the glyph.
      return (
        <View style={styles.glyphs}>
          {what.glyphs.map((glyph, index) => (
            <AnimatedEmoji key={index} emoji={glyph} size={glyphSize(what.glyphs.length)} replay={replay} />
          ))}
        </View>
      );
    case 'gif': {
      // Scales the height to the fixed width: 200 by 113 becomes 220 by 124. A GIF of 200 by 400
      // would come to 440 and is held at 280, while the style's minHeight keeps a very flat one
      // tall enough to touch. The width can't be zero, as giphyRef refuses sides below 1.
      const height = Math.round((EXPRESSION.gifWidth * what.ref.height) / what.ref.width);
      const look = { height: Math.min(EXPRESSION.gifMaxHeight, height), backgroundColor: c['bg.sunken'] };
      return <GiphyPicture gif={what.ref} style={[styles.gif, look]} />;
    }
    case 'giphy-sticker':
      return <GiphyPicture gif={what.ref} fit="contain" style={styles.sticker} />;
    case 'pack':
      return <PackArt pack={what.pack} id={what.id} size={EXPRESSION.sticker} />;
    // The uri is null until an address has been signed. The cache key comes from the path, so it
    // stays the same when the address is signed anew.
    case 'photo':
      return <StickerPhoto uri={uri} cacheKey={`media/${what.path}`} shape={what.shape} size={EXPRESSION.sticker} />;
  }
}

/**
 * One glyph gets 88, two get 68 and three get 56. bigEmoji finds no more than three; a count
 * outside that range would fall back to 56.
 */
const glyphSize = (count: number) => EXPRESSION.bigEmoji[count - 1] ?? EXPRESSION.bigEmoji[2];

const styles = StyleSheet.create({
  own: { alignItems: 'flex-end' },
  other: { flexDirection: 'row', alignItems: 'flex-start', gap: space[5] },
  column: { alignItems: 'flex-start', flexShrink: 1, minWidth: 0 },
  toTheRight: { alignItems: 'flex-end' },
  foot: { flexDirection: 'row', alignItems: 'center', gap: space[2], margin: space[2], marginBottom: 0 },
  glyphs: { flexDirection: 'row' },
  gif: { width: EXPRESSION.gifWidth, minHeight: control.touchMin, borderRadius: radius.lg },
  sticker: { width: EXPRESSION.sticker, height: EXPRESSION.sticker },
});
