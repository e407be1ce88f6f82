/*
 * Draws a pill button as a plain text link, which turns faint and disabled once the caller says it
 * is done. It keeps no state of its own.
 */
import { StyleSheet } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { PillButton } from '../parts/PillButton';

type Props = { label: string; onPress?: () => void; done?: boolean };

/** Asks for something once, and then says that it was asked. */
export function AskLink({ done = false, ...button }: Props) {
  const { accent, faint } = useDev2();
  // Being done shows by the fainter ink alone, with `dim` at full opacity so that the two don't
  // add up.
  const look = { box: styles.link, text: dev2Text('body.sm'), ink: done ? faint : accent.text, dim: 1 };
  return <PillButton {...button} look={look} disabled={done} />;
}

const styles = StyleSheet.create({
  link: { marginTop: 4, alignSelf: 'center', minHeight: 20, paddingVertical: 0, paddingHorizontal: 12 },
});
