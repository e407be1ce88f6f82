import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import type { Icon } from '../../icon';
import { Row as PlainRow } from '../../parts/Row';
import { IconChevron } from '../icons';
import { destroyInk } from './dev2You';
import { IconTile, type IconTone } from './IconTile';
import { radioState } from './radioState';

type Props = {
  icon?: Icon;
  iconTone?: IconTone;
  iconSize?: number;
  iconInk?: string;
  /** In place of an icon. */
  face?: ReactNode;
  title: string;
  sub?: string;
  /** Below the words. */
  extra?: ReactNode;
  right?: ReactNode;
  /** When it isn't given, a row that can be pressed has one unless something else stands at its end. */
  chevron?: boolean;
  danger?: boolean;
  onPress?: () => void;
  /** In place of the title and the line below it. */
  accessibilityLabel?: string;
  accessibilityHint?: string;
  /** Makes the row one choice of several. */
  selected?: boolean;
};

/** A row of a settings page. */
export function Row({ icon, iconTone, sub, extra, right, danger = false, onPress, selected, ...props }: Props) {
  const palette = useDev2();
  const { chevron = Boolean(onPress) && !right, iconSize = iconTone === 'wash' ? 36 : 34 } = props;
  const look = {
    box: styles.row,
    title: [dev2Text('bubble'), { color: danger ? destroyInk(palette) : palette.text }],
    detail: [dev2Text('meta'), styles.sub, { color: palette.faint }],
  };
  return (
    <PlainRow
      look={look}
      icon={
        props.face ??
        (icon && <IconTile icon={icon} tone={danger ? 'danger' : iconTone} size={iconSize} ink={props.iconInk} />)
      }
      title={props.title}
      detail={sub}
      end={
        <>
          {right}
          {chevron && <IconChevron size={16} strokeWidth={1.7} color={palette.faint} />}
        </>
      }
      onPress={onPress}
      label={props.accessibilityLabel}
      accessibilityHint={props.accessibilityHint}
      {...(selected !== undefined && radioState(selected))}
    >
      {extra}
    </PlainRow>
  );
}

const styles = StyleSheet.create({
  row: { gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  sub: { marginTop: 2, fontSize: 11.5, lineHeight: 17 },
});
