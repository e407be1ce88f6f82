import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { mix } from '@/design/tokens/dev2Shades';
import { DText } from '@/design/type/DText';
import { AsWritten } from '@/design/type/leftToRight';

type Props = {
  /** The user's own. */
  mine: boolean;
  body: string;
  /** A short line under it, as the time. */
  meta?: string;
};

/** A text of the secret chat. */
export function SecretBubble({ mine: isMine, body, meta }: Props) {
  const { hair, over, raised, faint } = useDev2();
  // Light grounds have no colour for a hairline, only a strength.
  const edge = hair.base.startsWith('#') ? mix(hair.base, hair.strong, 0.83) : over(0.115);
  const look = isMine ? { borderWidth: 1, borderColor: edge } : { backgroundColor: raised };
  const said = `${isMine ? 'You' : 'They'}: ${body}`;
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={meta ? `${said}, ${meta}` : said}
      style={[styles.bubble, isMine ? styles.mine : styles.theirs, look]}
    >
      <DText s="bubble" style={styles.body}>
        <AsWritten>{body}</AsWritten>
      </DText>
      {meta ? (
        <DText s="micro" color={faint} style={[styles.meta, isMine && styles.end]}>
          {meta}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  bubble: { maxWidth: 250, paddingVertical: 11, paddingHorizontal: 15, borderRadius: radius.bubble },
  mine: { alignSelf: 'flex-end', borderTopLeftRadius: radius.md, borderTopRightRadius: radius.xs },
  theirs: { alignSelf: 'flex-start', borderTopLeftRadius: radius.xs },
  body: { textAlign: 'auto' },
  meta: { marginTop: 2 },
  end: { textAlign: 'right' },
});
