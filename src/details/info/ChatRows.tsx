/*
 * Shows the rows of a chat's info screen: shared media, starred messages, mute, disappearing
 * messages, theme and export. Most rows lead to another screen, while mute and the disappearing
 * time are changed in place. Both changes report through the one problem line under the lists, so
 * each clears it before it starts. The disappearing time itself belongs to the parent: a change is
 * sent to the backend, and the parent is then told so that it can pass the new value down.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { setDisappearing } from '@/backend/data/chatPrefs';
import { useTheme } from '@/design/theme/ThemeContext';
import { accentLabel } from '@/design/tokens/accents';
import { space } from '@/design/tokens/dev2Scales';
import { DISAPPEAR_CHOICES, disappearLabel } from '@/rooms/thread/disappearing';
import { mediaRowCount } from '@/rooms/thread/roomMedia';
import { IconExport } from '@/ui/classic/icons';
import { xs } from '../kit/chatx';
import { EXPORT_CHAT_LABEL, exportChatHref } from '../export/exportLink';
import { ChoiceSheet } from '../kit/ChoiceSheet';
import { XToggle } from '../kit/controls';
import { AppIcon, GlassList, GlassRow, RowIcon } from '../kit/rows';
import { XLine } from '../kit/texts';
import type { ChatSide } from './useChatSide';
import { useMute } from './useMute';

type Props = {
  chatId: string;
  side: ChatSide;
  /** How long new messages stay, in seconds. */
  disappear: number | null;
  /**
   * When false, the row still shows the current time but can't be pressed, and a sentence says
   * that an admin has to change it.
   */
  canChangeDisappear: boolean;
  /**
   * Awaited after the backend has taken the change. The row reads disappear from the props, so it
   * shows the new time once the parent passes it.
   */
  onDisappearChanged: () => Promise<void>;
  /** For a chat with colours of its own. */
  theme?: { value: string; detail: string; onPress: () => void };
};

/** What a chat has shared, and its settings. */
export function ChatRows({ chatId, side, disappear, canChangeDisappear, onDisappearChanged, theme }: Props) {
  const { accent } = useTheme();
  // Whether the sheet with the times is open. Picking a time and closing the sheet both set it
  // back.
  const [isChoosing, setChoosing] = useState(false);
  const [problem, setProblem] = useFailure();
  // media and starred may not be there yet, and their rows then show "…". A starred count of 0
  // reads "None", which is why null and 0 are told apart. Without prefs.available the mute row is
  // left out.
  const { prefs, media, since, starred } = side;
  // Without a theme of the chat's own, the row names the accent used across the app and leads to
  // where it is chosen. The detail goes into the accessibility label alone; the screen shows just
  // the value.
  const look = theme ?? {
    value: accentLabel(accent),
    detail: 'Velmora uses one colour everywhere. You choose it in You.',
    onPress: () => router.navigate('/you'),
  };
  // muted comes before prefs.muted in the toggle, so what this hook holds wins over the loaded
  // setting, which counts while the hook has no value.
  const { muted, setMuted } = useMute(chatId);

  async function mute(on: boolean) {
    setProblem(null);
    // setMuted hands back what there is to tell, so its result goes straight to the problem line
    // and nothing is caught here.
    setProblem(await setMuted(on));
  }

  // Null is a value like the numbers here and goes to the backend the same way. The sheet doesn't
  // wait for the promise, so failures have to be handled inside.
  async function change(seconds: number | null) {
    // The sheet closes before the request starts, so the problem line under the lists isn't
    // covered if it fails.
    setChoosing(false);
    setProblem(null);
    try {
      await setDisappearing(chatId, seconds);
      await onDisappearChanged();
    } catch (error) {
      report(error, 'chatInfo.disappear');
      // Object() turns even a thrown null or undefined into something with a readable message
      // property, so this check can't throw on them. The code in the message marks a refusal by
      // role, which gets its own sentence because trying again wouldn't help.
      const isRefused = String(Object(error).message).includes('admins_change_this');
      setProblem(
        isRefused
          ? 'Only an admin can change this in a circle.'
          : humanError(error, "Disappearing messages didn't change. Try again."),
      );
    }
  }

  return (
    <>
      <GlassList style={styles.first}>
        <GlassRow
          icon={<RowIcon name="image" />}
          label="Media, links and docs"
          value={media ? mediaRowCount(media, since) : '…'}
          valueChevron
          onPress={() => router.navigate({ pathname: '/chat-media/[id]', params: { id: chatId } })}
        />
        <GlassRow
          icon={<RowIcon name="star" />}
          label="Starred messages"
          value={starred === null ? '…' : starred === 0 ? 'None' : `${starred}`}
          valueChevron
          last
          onPress={() => router.navigate({ pathname: '/starred', params: { room: chatId } })}
        />
      </GlassList>
      <GlassList style={styles.next}>
        {prefs.available && (
          <GlassRow
            icon={<RowIcon name="bell" />}
            label="Mute notifications"
            right={
              <XToggle
                value={muted ?? prefs.muted}
                label="Mute notifications. Calls and check-ins still come through."
                onChange={(on) => void mute(on)}
              />
            }
          />
        )}
        <GlassRow
          icon={<RowIcon name="timer" />}
          label="Disappearing messages"
          sub={disappearLabel(disappear) + (canChangeDisappear ? '' : '. Only an admin can change this.')}
          chevron={canChangeDisappear}
          onPress={canChangeDisappear ? () => setChoosing(true) : undefined}
        />
        <GlassRow
          icon={<RowIcon name="palette" />}
          label="Chat theme"
          sub={look.value}
          accessibilityLabel={`Chat theme, ${look.value}. ${look.detail}`}
          onPress={look.onPress}
        />
        <GlassRow
          icon={<AppIcon icon={IconExport} />}
          label={EXPORT_CHAT_LABEL}
          chevron
          last
          onPress={() => router.navigate(exportChatHref(chatId))}
        />
      </GlassList>
      {problem && <XLine error>{problem}</XLine>}
      {isChoosing && (
        <ChoiceSheet
          title="Disappearing messages"
          note="New messages disappear for everyone in this chat after the time you choose. Messages already sent stay. Anyone can still copy or share a message before it goes."
          choices={DISAPPEAR_CHOICES.map(({ seconds, label }) => ({ value: seconds as number | null, label }))}
          value={disappear}
          onPick={(seconds) => void change(seconds)}
          onClose={() => setChoosing(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ first: { marginTop: xs.section }, next: { marginTop: space.cardGap } });
