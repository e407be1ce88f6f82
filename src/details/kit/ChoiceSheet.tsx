/*
 * Draws a sheet with a list of choices of which one is marked as the current one. It keeps no
 * state: the mark follows `value`, and a press is handed to `onPick`, so the choice moves only
 * when the caller passes a new value.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { RadioCheck } from '@/ui/dev2/checks';
import { radioState } from '@/ui/dev2/settings/radioState';
import { Sheet } from '@/ui/dev2/Sheet';
import { SheetScroll } from '@/ui/dev2/SheetScroll';
import { OverScreen } from '@/ui/parts/OverScreen';
import { Row } from '@/ui/parts/Row';

type Props<Value> = {
  title: string;
  note?: string;
  /** No two labels alike. */
  choices: readonly { value: Value; label: string }[];
  /**
   * Compared with `===`, so an object must be the very one that is in `choices`; an equal copy
   * would leave no row marked.
   */
  value: Value;
  /**
   * Also called for the row that is already on, and the sheet does not close itself afterwards.
   */
  onPick: (value: Value) => void;
  onClose: () => void;
};

/** One of several, in a sheet. */
export function ChoiceSheet<Value>({ title, note, choices, value, onPick, onClose }: Props<Value>) {
  const { accent, text, hair } = useDev2();
  return (
    <OverScreen label={title} fades={false} onClose={onClose}>
      <Sheet title={title} sub={note} onClose={onClose}>
        <SheetScroll>
          <View role="radiogroup" aria-label={title}>
            {choices.map(({ value: choice, label }, index) => {
              const isOn = choice === value;
              // The dividing line is a top border left out on the first row: three choices get two
              // lines.
              const look = {
                box: [styles.row, index > 0 && [styles.ruled, { borderColor: hair.soft }]],
                title: [dev2Text('bubble', { weight: isOn ? '600' : '400' }), { color: isOn ? accent.text : text }],
              };
              return (
                <Row
                  key={label}
                  look={look}
                  icon={<RadioCheck checked={isOn} />}
                  title={label}
                  onPress={() => onPick(choice)}
                  {...radioState(isOn)}
                />
              );
            })}
          </View>
        </SheetScroll>
      </Sheet>
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  row: { gap: space.g12, minHeight: 52, paddingVertical: space.g8 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth },
});
