import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { mix } from '@/design/tokens/dev2Shades';
import { DText } from '@/design/type/DText';
import { AsWritten } from '@/design/type/leftToRight';
import { useCouplesInk } from '../../kit/couplesInk';

type Props = {
  /** The user's own. */
  mine: boolean;
  body: string;
  /** A short line under it, as the time. */
  meta?: string;
  /** For one that didn't go out: it is pressed to be sent again. */
  onRetry?: () => void;
};

/** A text of the secret chat. */
export function SecretBubble({ mine: isMine, body, meta, onRetry }: Props) {
  const { hair, over, raised, faint } = useDev2();
  const { leave } = useCouplesInk();
  // Light grounds have no colour for a hairline, only a strength.
  const edge = hair.base.startsWith('#') ? mix(hair.base, hair.strong, 0.83) : over(0.115);
  const look = isMine ? { borderWidth: 1, borderColor: edge } : { backgroundColor: raised };
  const said = `${isMine ? 'You' : 'They'}: ${body}`;
  const label = meta ? `${said}, ${meta}` : said;
  const style = [styles.bubble, isMine ? styles.mine : styles.theirs, look];
  const content = (
    <>
      <DText s="bubble" style={styles.body}>
        <AsWritten>{body}</AsWritten>
      </DText>
      {meta ? (
        <DText s="micro" color={onRetry ? leave : faint} style={[styles.meta, isMine && styles.end]}>
          {meta}
        </DText>
      ) : null}
    </>
  );
  return onRetry ? (
    <Press accessibilityRole="button" accessibilityLabel={label} onPress={onRetry} style={style}>
      {content}
    </Press>
  ) : (
    <View accessible role="group" accessibilityLabel={label} style={style}>
      {content}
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
