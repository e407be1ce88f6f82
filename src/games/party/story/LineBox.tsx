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
};

/** Where a line of the story is written. */
export function LineBox({ value, onChange, placeholder, max, label }: Props) {
  return (
    <PartyField
      multiline
      label={label}
      value={value}
      onChangeText={onChange}
      editable={!!onChange}
      placeholder={placeholder}
      maxLength={max}
      box={[styles.box, { borderColor: useTrivia().acc }]}
    />
  );
}

const styles = StyleSheet.create({ box: { minHeight: 110, alignItems: 'stretch' } });
