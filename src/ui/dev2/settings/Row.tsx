import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import type { Icon } from '../../icon';
import { IconChevron } from '../icons';
import { destroyInk } from './dev2You';
import { IconTile, type IconTone } from './IconTile';
import { radioState } from './radioState';

type ContentProps = {
  icon?: Icon;
  iconTone?: IconTone;
  iconSize?: number;
  iconInk?: string;
  title: string;
  sub?: string;
  /** Below the words. */
  extra?: ReactNode;
  right?: ReactNode;
  /** When it isn't given, a row that can be pressed has one unless something else stands at its end. */
  chevron?: boolean;
  danger?: boolean;
};

type Props = ContentProps & {
  onPress?: () => void;
  /** In place of the title and the line below it. */
  accessibilityLabel?: string;
  accessibilityHint?: string;
  /** Makes the row one choice of several. */
  selected?: boolean;
};

/** What the words keep for themselves beside a control, at the usual font size. */
const WORDS = 100;

/** A row of a settings page. With large text a wide control stands under the words. */
export function Row({ onPress, accessibilityLabel, accessibilityHint, selected, ...content }: Props) {
  const { title, sub, right, chevron = Boolean(onPress) && !right } = content;
  const { fontScale } = useWindowDimensions();
  const row = [styles.row, fontScale > 1 && styles.wrapping];
  if (!onPress) {
    return (
      <View style={row}>
        <Content {...content} chevron={chevron} />
      </View>
    );
  }
  return (
    <Press
      onPress={onPress}
      accessibilityLabel={accessibilityLabel ?? (sub ? `${title}. ${sub}` : title)}
      accessibilityHint={accessibilityHint}
      accessibilityRole="button"
      {...(selected !== undefined && radioState(selected))}
      style={row}
    >
      <Content {...content} chevron={chevron} />
    </Press>
  );
}

function Content({ icon, iconTone, iconSize, iconInk, title, sub, extra, right, chevron, danger }: ContentProps) {
  const palette = useDev2();
  const { fontScale } = useWindowDimensions();
  return (
    <>
      {icon && (
        <IconTile
          icon={icon}
          tone={danger ? 'danger' : iconTone}
          size={iconSize ?? (iconTone === 'wash' ? 36 : 34)}
          ink={iconInk}
        />
      )}
      <View style={[styles.words, fontScale > 1 && { minWidth: WORDS * fontScale }]}>
        <DText s="bubble" color={danger ? destroyInk(palette) : palette.text}>
          {title}
        </DText>
        {sub ? (
          <DText s="meta" color={palette.faint} style={styles.sub}>
            {sub}
          </DText>
        ) : null}
        {extra}
      </View>
      {right}
      {chevron && <IconChevron size={16} strokeWidth={1.7} color={palette.faint} />}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 14, paddingHorizontal: 16 },
  wrapping: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  words: { flex: 1, minWidth: 0 },
  sub: { marginTop: 2, fontSize: 11.5, lineHeight: 17 },
});
