/*
 * Dresses the shared `Row` in the room's looks: a plain row for settings and lists, a row with a
 * picture, and a dashed one that invites to add. Each component builds a `RowLook` from the
 * palette and passes it on with the content, while the layout and the press are left to `Row`.
 * `IconSquare` frames the icons, and `ruled` draws the line between neighbours, for which the
 * caller has to say which row is the last.
 */
import type { ReactNode, Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { IconChevron, IconPlus } from '@/ui/dev2/icons';
import { Row, type RowLook } from '@/ui/parts/Row';
import { accentInk, useCouplesInk } from './couplesInk';

type SquareProps = {
  children: ReactNode;
  s?: number;
  /** On the accent. */
  fill?: boolean;
  /**
   * Ignored when `fill` is set; without either, the square takes the chip colour.
   */
  ground?: string;
};

/**
 * `s` sets the square alone. The icon inside keeps its own size, so the two have to be chosen
 * together.
 */
export function IconSquare({ children, s = 36, fill = false, ground }: SquareProps) {
  const { accent, chip } = useDev2();
  const backgroundColor = fill ? accent.base : (ground ?? chip);
  return <View style={[styles.square, { width: s, height: s, backgroundColor }]}>{children}</View>;
}

/** All but the last row of a list have a line under them. */
const ruled = (p: Dev2Palette, last: boolean) => !last && { borderBottomWidth: 1, borderColor: p.hair.base };

type RoomRowProps = {
  icon?: ReactNode;
  title: string;
  detail?: string;
  onPress?: () => void;
  /**
   * Takes the place of the chevron, whatever `chevron` says. It can be a control that is pressed
   * by itself, such as a toggle.
   */
  right?: ReactNode;
  danger?: boolean;
  /** Of its list. */
  last?: boolean;
  /**
   * Matters only where `right` is missing.
   */
  chevron?: boolean;
  accessibilityLabel?: string;
};

/**
 * The remaining props are spread first, so the look, icon and end that are worked out here can't
 * be overwritten by them. For the end, `right` comes first; otherwise `Row` gets undefined when a
 * chevron is wanted and null when it isn't. Keep the two apart, as they are the only sign of that
 * choice.
 */
export function RoomRow({ icon, danger = false, last = false, chevron = true, right, ...props }: RoomRowProps) {
  const p = useDev2();
  const { leave } = useCouplesInk();
  // `danger` colours the title and the chevron alike, but leaves the detail muted.
  const look: RowLook = {
    box: [styles.row, ruled(p, last)],
    title: [dev2Text('row.title', { weight: '400' }), styles.title, { color: danger ? leave : p.text }],
    detail: [dev2Text('chip'), styles.detail, { color: p.muted }],
    chevron: <IconChevron size={16} strokeWidth={1.7} color={danger ? leave : p.faint} />,
  };
  return (
    <Row
      {...props}
      look={look}
      icon={icon ? <IconSquare>{icon}</IconSquare> : null}
      end={right ?? (chevron ? undefined : null)}
      label={props.accessibilityLabel}
    />
  );
}

type MediaRowProps = {
  /** A picture, such as a `ProgressThumb`. */
  thumb: ReactNode;
  title: string;
  /** A text, or anything else that stands under the title. */
  sub?: ReactNode;
  right?: ReactNode;
  last?: boolean;
  /**
   * Changes only the text style of the title, not the spacing or the picture.
   */
  big?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** A video, a link or a photo. */
export function MediaRow({ thumb, title, sub, right = null, last = false, big = false, ...props }: MediaRowProps) {
  // Unlike in `RoomRow`, the label falls back to the title, so `sub` isn't part of the row's name
  // unless the caller puts it into `accessibilityLabel`.
  const p = useDev2();
  const look: RowLook = {
    box: [styles.media, ruled(p, last)],
    title: [dev2Text(big ? 'bubble' : 'label', { weight: '400' }), { color: p.text }],
    detail: [dev2Text('small'), styles.detail, { color: p.muted }],
    oneLine: true,
    detailLines: 2,
  };
  // A text goes through `detail` and so gets its style and its limit of two lines. Anything else
  // is passed as children and has to bring its own style.
  const isText = typeof sub === 'string';
  return (
    <Row
      look={look}
      icon={thumb}
      title={title}
      detail={isText ? sub : undefined}
      end={right}
      onPress={props.onPress}
      label={props.accessibilityLabel ?? title}
    >
      {isText ? null : sub}
    </Row>
  );
}

type AddProps = {
  /**
   * Passed on to the `Row`, so a caller can reach the row's view.
   */
  ref?: Ref<View>;
  title: string;
  detail?: string;
  onPress: () => void;
  large?: boolean;
  accessibilityLabel?: string;
};

/** Invites to add something. */
export function DashedAdd({ ref, title, detail, onPress, large = false, accessibilityLabel = title }: AddProps) {
  // The label defaults to the title alone; a caller who wants the detail read out as well has to
  // pass both.
  const p = useDev2();
  const ink = accentInk(p);
  // The large form has the accent's ink in its title, the small one the body colour; the plus has
  // the accent's ink in both.
  const look: RowLook = {
    box: [styles.add, large ? styles.addLarge : styles.addSmall, { borderColor: p.accentA(0.35) }],
    title: large
      ? [dev2Text('row.strong'), styles.title, { color: ink }]
      : [dev2Text('label', { weight: '400' }), { color: p.body }],
    detail: [dev2Text('chip'), styles.detail, { color: p.muted }],
  };
  return (
    <Row
      ref={ref}
      look={look}
      icon={
        <IconSquare s={large ? 36 : 32}>
          <IconPlus size={large ? 17 : 16} strokeWidth={1.7} color={ink} />
        </IconSquare>
      }
      title={title}
      detail={detail}
      onPress={onPress}
      label={accessibilityLabel}
    />
  );
}

/**
 * `title` and `detail` come after the text styles in the looks above, so the size of 14.5 replaces
 * the one from `dev2Text`.
 */
const styles = StyleSheet.create({
  square: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
  row: { gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  title: { fontSize: 14.5 },
  detail: { marginTop: 2 },
  media: { gap: 12, paddingVertical: 12, paddingHorizontal: 14 },
  add: { borderWidth: 1, borderStyle: 'dashed', borderRadius: radius.md },
  addLarge: { gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  addSmall: { gap: 10, paddingVertical: 12, paddingHorizontal: 14 },
});
