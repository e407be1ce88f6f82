import { StyleSheet, View } from 'react-native';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Button } from '@/ui/dev2/Button';
import { Sheet } from '@/ui/dev2/Sheet';
import { OverScreen } from '@/ui/parts/OverScreen';
import { useChatx } from './chatx';
import { DangerButton } from './controls';
import { useConfirmed } from './useConfirmed';

type Props = {
  title: string;
  body: string;
  /** Names what will be done. */
  confirm: string;
  /** The same while it is being done. */
  working: string;
  danger?: boolean;
  /** Why the last try failed. */
  error?: string | null;
  /** Answers whether it is done. Whoever shows the sheet then takes it away. */
  onConfirm: () => Promise<boolean>;
  onCancel: () => void;
};

/** Asks before something that others notice, or that can't be undone. */
export function ConfirmSheet({ title, body, confirm, working, danger = true, error, onConfirm, onCancel }: Props) {
  const chatx = useChatx();
  return (
    <OverScreen label={title} fades={false} onClose={onCancel}>
      <Sheet title={title} onClose={onCancel}>
        <View style={styles.parts}>
          <DText s="body.sm" color={chatx.p.body}>
            {body}
          </DText>
          {error && (
            <DText s="meta" color={chatx.danger} aria-live="assertive">
              {error}
            </DText>
          )}
          <View style={styles.buttons}>
            {danger ? (
              <DangerButton label={confirm} working={working} onPress={onConfirm} />
            ) : (
              <PlainConfirm label={confirm} working={working} onPress={onConfirm} />
            )}
            <Button variant="secondary" label="Cancel" onPress={onCancel} />
          </View>
        </View>
      </Sheet>
    </OverScreen>
  );
}

type PlainProps = { label: string; working: string; onPress: () => Promise<boolean> };

function PlainConfirm({ label, working, onPress }: PlainProps) {
  const { isBusy, press } = useConfirmed(onPress);
  return <Button label={isBusy ? working : label} busy={isBusy} onPress={press} />;
}

const styles = StyleSheet.create({ parts: { gap: space.g14 }, buttons: { gap: space.g10 } });
