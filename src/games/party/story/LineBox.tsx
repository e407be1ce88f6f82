import { StyleSheet } from 'react-native';
import { useTrivia } from '@/games/kit/look/gameLook';
import { PartyField } from '@/games/party/page/PartyField';

type Props = {
  value: string;
  /** Absent while it can't be changed. */
  onChange?: (value: string) => void;
  placeholder: string;
  /** The most characters. */
  max: number;
  label: string;
  /** As high as its text. */
  low?: boolean;
};

/** Where a line of the story is written. */
export function LineBox({ value, onChange, placeholder, max, label, low = false }: Props) {
  return (
    <PartyField
      multiline
      label={label}
      value={value}
      onChangeText={onChange}
      editable={!!onChange}
      placeholder={placeholder}
      maxLength={max}
      box={[!low && styles.high, styles.box, { borderColor: useTrivia().acc }]}
    />
  );
}

const styles = StyleSheet.create({ high: { minHeight: 110 }, box: { alignItems: 'stretch' } });
