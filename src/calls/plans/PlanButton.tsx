/*
 * Draws the one button that belongs to an action on a planned call. Opening and suggesting another
 * time go through onOpen, while the other actions hand themselves to onDo by way of an
 * AsyncButton. Plans to watch together get wording of their own and a gold Join, where calls get
 * an outlined one with an icon. The subject goes only into the accessibility labels, so that the
 * same short word on several plans can be told apart when read aloud.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { AsyncButton, Button } from '@/ui/classic/Button';
import { IconPhone, IconVideo } from '@/ui/dev2/icons';
import type { Icon } from '@/ui/icon';
import type { CallPlan } from '../callPlan';
import type { PlanAction } from './planRules';

/** What a button does by itself, and shows how it goes. The others open a screen. */
export type PlanDeed = Exclude<PlanAction, 'open' | 'counter'>;

type Props = {
  action: PlanAction;
  kind: CallPlan['kind'];
  /** As in "the video call Tomorrow at 19:00". */
  subject: string;
  /**
   * Serves both 'open' and 'counter'; the caller has to know which action it passed, as nothing is
   * handed over.
   */
  onOpen: () => void;
  /** Answers whether it went well. */
  onDo: (deed: PlanDeed) => Promise<boolean>;
};

export function PlanButton({ action, kind, subject, onOpen, onDo }: Props) {
  const { c } = useTheme();
  const gold = [styles.button, { backgroundColor: c.gold }];
  const isWatch = kind === 'watch';
  // The const assertion keeps 'secondary' and 'danger' as literal types, so that spreading them
  // still fits the button's props.
  const refusal = { kind: 'secondary', tone: 'danger', style: styles.button } as const;
  // Each case narrows the action to one word, which is why onDo(action) fits PlanDeed although the
  // prop's type also has 'open' and 'counter'.
  switch (action) {
    case 'open':
      return <Button label="Open" accessibilityLabel={`Open ${subject}`} onPress={onOpen} style={gold} />;
    case 'counter':
      return (
        <Button
          kind="secondary"
          label={isWatch ? 'Reschedule' : 'Suggest another time'}
          accessibilityLabel={`Suggest another time for ${subject}`}
          onPress={onOpen}
          style={styles.button}
        />
      );
    case 'accept':
      return (
        <AsyncButton
          label={isWatch ? "I'll be there" : 'Accept'}
          workingLabel="One moment…"
          accessibilityLabel={`Accept ${subject}`}
          onPress={() => onDo(action)}
          style={gold}
        />
      );
    case 'decline':
      return (
        <AsyncButton
          {...refusal}
          label="Decline"
          workingLabel="One moment…"
          accessibilityLabel={`Decline ${subject}`}
          onPress={() => onDo(action)}
        />
      );
    case 'cancel':
      return (
        <AsyncButton
          {...refusal}
          label="Cancel call"
          workingLabel="Cancelling…"
          accessibilityLabel={`Cancel ${subject}`}
          onPress={() => onDo(action)}
        />
      );
    case 'join': {
      // Shared by both looks of Join, so the label, the spoken name and the deed can't drift
      // apart.
      const join = { label: 'Join', accessibilityLabel: `Join ${subject}`, onPress: () => onDo(action) };
      if (isWatch) return <AsyncButton {...join} workingLabel="Joining…" style={gold} />;
      const green = { backgroundColor: c['bg.raised'], borderColor: c['call.answer'] };
      // The children bring their own icon and word in the answering colour. An audio plan shows
      // the phone, a video plan the camera.
      return (
        <AsyncButton {...join} kind="secondary" style={[styles.button, green]}>
          <View style={styles.join}>
            <CallCircle size={26} icon={kind === 'video' ? IconVideo : IconPhone} />
            <Text variant="label" color={c['call.answer']}>
              Join
            </Text>
          </View>
        </AsyncButton>
      );
    }
  }
}

/** A sign on the colour in which calls are answered. */
function CallCircle({ size, icon: Glyph }: { size: number; icon: Icon }) {
  const { c } = useTheme();
  // Half the size as radius makes the square a circle. At size 26 the radius is 13 and the sign is
  // 10, from 10.4 rounded.
  const box = { width: size, height: size, borderRadius: size / 2, backgroundColor: c['call.answer'] };
  return (
    <View style={[styles.circle, box]}>
      <Glyph size={Math.round(size * 0.4)} color={c['ink.on']} />
    </View>
  );
}

/**
 * With flex: 1, buttons set side by side in a row share its width equally.
 */
const styles = StyleSheet.create({
  button: { flex: 1 },
  join: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  circle: { alignItems: 'center', justifyContent: 'center' },
});
