import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Button } from '@/ui/dev2/Button';

type Props = {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  busy?: boolean;
  /** What pressing the button means for others. */
  line?: string;
  /** Why it didn't work. */
  warn?: string | null;
  /** A second, quiet way out. */
  textAction?: string;
  onText?: () => void;
  top?: number;
};

/** The main button of a status sheet, with what there is to say about it. */
export function SheetFoot({ line, warn, textAction, onText, top = 14, ...button }: Props) {
  const { muted, warning, accent } = useDev2();
  return (
    <View style={{ paddingTop: top, gap: textAction ? space.g6 : space.g10 }}>
      {line && (
        <DText s="last" color={muted} style={styles.centred}>
          {line}
        </DText>
      )}
      {warn && (
        <DText s="meta" color={warning} aria-live="assertive" style={styles.centred}>
          {warn}
        </DText>
      )}
      <Button {...button} />
      {textAction && (
        <Press accessibilityRole="button" hitSlop={space.g8} onPress={onText} style={styles.action}>
          <DText s="bubble" color={accent.text}>
            {textAction}
          </DText>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  action: { alignSelf: 'center' },
});
