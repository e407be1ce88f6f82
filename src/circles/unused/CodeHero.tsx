/*
 * Shows a circle's invite code large enough to read out, with its remaining time, a QR code of its
 * link, and buttons to share or copy it. While `code` is null, a smaller card stands in its place
 * with a loading bar, an error or a plain sentence. `side` chooses between two layouts: everything
 * centred in one column, or text on the left and a smaller QR code on the right. The buttons act
 * through useCodeActions, whose `copied` also renames the copy button.
 */
import { StyleSheet, Text as PlainText, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { Acts, Pill } from '@/ui/classic/Pill';
import { QrTile } from '@/ui/classic/QrTile';
import { Skeleton } from '@/ui/classic/Skeleton';
import { Card } from '@/ui/classic/surfaces';
import { Kicker } from '@/ui/classic/titles';
import { GCopy, GShare } from '@/ui/people/glyphs';
import type { InviteCode } from '../codes/inviteCode';
import { inviteLink } from '../codes/inviteLink';
import { useCodeActions } from '../codes/useCodeActions';
import { useLeft, worksFor } from '../codes/worksFor';

type Props = InviteCode & {
  /**
   * Not drawn here: it goes to useCodeActions along with the code.
   */
  circleName: string;
  /** Stands the QR code beside the rest, and not under it. */
  side?: boolean;
};

/** A circle's code in the classic look. */
export function CodeHero({ code, until, loading, error, circleName, side = false }: Props) {
  const { c } = useTheme();
  // Called before the early return below, as hooks must run in the same order on each render. It
  // therefore has to take a null code too.
  const { share, copy, copied } = useCodeActions(code, circleName);
  const fitting = useFittingLine();
  const column = side ? styles.side : styles.centre;
  // Loading is asked before the error, so with both set the skeleton shows, though on the plain
  // card. With neither, the sentence about no code appears.
  if (code === null) {
    return (
      // The tint would take contrast from the error's colour.
      <Card hero={!error} style={column}>
        <Kicker accent>Invite code</Kicker>
        {loading ? (
          <View accessible accessibilityRole="progressbar" accessibilityLabel="Invite code loading">
            <Skeleton width={180} height={40} />
          </View>
        ) : (
          <Text variant="body.sm" color={c[error ? 'rust' : 'text.muted']} style={!side && styles.centred}>
            {error ?? "There's no code here yet."}
          </Text>
        )}
      </Card>
    );
  }

  // Made once and placed in one of two spots: inside the column under the remaining time, or after
  // the column when `side` is set. The size follows the place, 136 in the column and 92 beside it.
  const qr = <QrTile value={inviteLink(code)} size={side ? 92 : 136} label={`QR code for the invite code ${code}`} />;
  // The code is spelled out for screen readers, as "AB12" would otherwise be spoken like a word:
  // split and joined, it becomes "A B 1 2". Share and Copy grow to fill the row only in the
  // centred layout.
  return (
    <Card hero style={side && styles.row}>
      <View style={[styles.column, column, side && styles.beside]}>
        <Kicker accent>Invite code</Kicker>
        <Text
          variant="display.1"
          tabular
          {...fitting}
          role="group"
          accessibilityLabel={`Invite code ${[...code].join(' ')}`}
          style={side ? styles.small : styles.large}
        >
          {code}
        </Text>
        <WorksFor until={until} centre={!side} />
        {!side && qr}
        <Acts style={!side && styles.wide}>
          <Pill kind="on" tall grow={!side} label="Share" icon={GShare} onPress={share} />
          <Pill tall grow={!side} label={copied ? 'Copied' : 'Copy'} icon={GCopy} onPress={copy} />
        </Acts>
      </View>
      {side && qr}
    </Card>
  );
}

/** How long a code is still good for, in the classic look. */
function WorksFor({ until, centre = false }: { until: number | null; centre?: boolean }) {
  // The time is a plain Text nested in the themed one, so it takes on the size around it and
  // changes just the face, the figures and the colour.
  const { c } = useTheme();
  // With nothing in `left`, the line falls back to the words of worksFor(null), whatever `until`
  // was.
  const left = useLeft(until);
  return (
    <Text variant="meta" color={c['text.muted']} style={[styles.works, centre && styles.centred]}>
      {left ? (
        <>
          Works for <PlainText style={[faceOf('600'), styles.left, { color: c['text.primary'] }]}>{left}</PlainText>{' '}
          more
        </>
      ) : (
        worksFor(null)
      )}
    </Text>
  );
}

/**
 * In `large`, paddingLeft equals letterSpacing: the spacing also follows the last letter, which
 * would set a centred code off to the left. Change the two together. `small` needs no such
 * padding, as it is aligned to the left.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  column: { gap: 12 },
  beside: { flex: 1 },
  side: { alignItems: 'flex-start' },
  centre: { alignItems: 'center' },
  centred: { textAlign: 'center' },
  wide: { alignSelf: 'stretch' },
  small: { fontSize: 30, lineHeight: 36, letterSpacing: 4 },
  large: { fontSize: 40, lineHeight: 44, letterSpacing: 7, paddingLeft: 7 },
  works: { fontSize: 12.5 },
  left: { fontVariant: ['tabular-nums'] },
});
