/*
 * Draws a pressable row with a line of text, what a press does, and a chevron. Only the colours
 * and the dot depend on `live`; the press works the same either way.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { IconChevron } from '@/ui/dev2/icons';
import { Row } from '@/ui/parts/Row';

type Props = {
  /**
   * Kept to one line by `oneLine`, as the detail is by `detailLines`, so a long name can't make
   * the toast grow.
   */
  text: string;
  /** What a press does. */
  action: string;
  /** In green: it goes on right now. */
  live?: boolean;
  onPress: () => void;
};

/** Something that the partner does and the user can join. */
export function RoomToast({ text, action, live = false, onPress }: Props) {
  const p = useDev2();
  // One ink for the detail and the chevron, so both turn green together with the wash and the dot.
  const ink = live ? p.success : p.muted;
  const look = {
    box: [styles.toast, { backgroundColor: live ? p.successWash : p.fill }],
    title: [dev2Text('body.sm'), { color: p.text }],
    detail: [dev2Text('small'), { color: ink }],
    oneLine: true,
    detailLines: 1,
  };
  return (
    <Row
      look={look}
      icon={live && <View style={[styles.dot, { backgroundColor: p.success }]} />}
      title={text}
      detail={action}
      end={<IconChevron size={16} color={ink} />}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  toast: { gap: 10, paddingVertical: 10, paddingHorizontal: 14, borderRadius: radius.md },
  dot: { width: 8, height: 8, borderRadius: 4 },
});
