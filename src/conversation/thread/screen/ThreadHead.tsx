import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { usePersonPhoto } from '@/backend/media/personPhotos';
import type { ToneKey } from '@/backend/models/tone';
import { Press } from '@/design/motion';
import { LAYER, overLayer } from '@/design/scroll/layers';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker } from '@/design/type/headings';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { Badge } from '@/ui/dev2/Badge';
import { HeaderAura } from '@/ui/dev2/grounds';
import { BackButton, IconButton } from '@/ui/dev2/IconButton';
import { IconPhone, IconVideo } from '@/ui/dev2/icons';
import { LiveChip } from '@/ui/dev2/PersonChip';
import { SideStrip } from '@/ui/parts/SideStrip';

/** How somebody in the chat is doing. Their name stands in `letter`, of which the initial shows. */
export type HeadChip = {
  key: string;
  line: string;
  letter: string;
  tone: ToneKey;
  userId: string | null;
  quiet: boolean;
};

type Props = {
  kicker: string;
  title: string;
  /** How long messages stay. */
  disappearing?: string | null;
  onBack: () => void;
  /** Names the count of `elsewhere` too. */
  backLabel: string;
  /** How many other chats have unread messages. */
  elsewhere?: number;
  onInfo: () => void;
  infoLabel: string;
  /** Left out where nobody can be called any more. */
  onCall?: (kind: 'audio' | 'video') => void;
  chips: readonly HeadChip[];
  /** How they are isn't known yet. Their place is kept, or the chat would move when it is. */
  isWaiting?: boolean;
};

export function ThreadHead({ elsewhere = 0, chips, isWaiting = false, onCall, ...props }: Props) {
  const p = useDev2();
  const { top } = useSafeAreaInsets();
  const lines = useRoomyLine();
  return (
    <HeaderAura style={[overLayer(LAYER.header), { paddingTop: top + space.g4 }]}>
      <View style={styles.row}>
        <View>
          <BackButton label={props.backLabel} onPress={props.onBack} />
          {elsewhere > 0 && (
            <View aria-hidden style={styles.badge}>
              <Badge count={elsewhere} />
            </View>
          )}
        </View>
        <Press
          accessibilityRole="button"
          accessibilityLabel={props.infoLabel}
          onPress={props.onInfo}
          style={styles.names}
        >
          <Kicker numberOfLines={1}>{props.kicker}</Kicker>
          <DText s="title.header" accessibilityRole="header" numberOfLines={lines} maxFontSizeMultiplier={1.25}>
            {props.title}
          </DText>
          {!!props.disappearing && (
            <DText s="micro" color={p.faint} numberOfLines={lines}>
              {props.disappearing}
            </DText>
          )}
        </Press>
        {onCall && (
          <>
            <IconButton label="Voice call" bordered={false} onPress={() => onCall('audio')}>
              <IconPhone color={p.text} />
            </IconButton>
            <IconButton label="Video call" bordered={false} onPress={() => onCall('video')}>
              <IconVideo color={p.text} />
            </IconButton>
          </>
        )}
      </View>
      {chips.length > 0 && (
        <SideStrip
          margin={space.gutter}
          aria-hidden={isWaiting}
          tabIndex={isWaiting ? -1 : 0} // nothing in it takes the focus, and keys have to scroll it too
          style={[styles.strip, isWaiting && styles.unseen]}
          contentContainerStyle={styles.chips}
        >
          {chips.map(({ key, ...chip }) => (
            <Chip key={key} {...chip} />
          ))}
        </SideStrip>
      )}
    </HeaderAura>
  );
}

function Chip({ line, letter, tone, userId, quiet }: Omit<HeadChip, 'key'>) {
  return <LiveChip label={line} letter={letter} tone={tone} uri={usePersonPhoto(userId)} dim={quiet} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.g10 },
  badge: { position: 'absolute', top: -4, right: -4, pointerEvents: 'none' },
  names: { flex: 1, minWidth: 0, minHeight: 44, justifyContent: 'center' },
  strip: { marginTop: space.g10 },
  unseen: { opacity: 0 },
  chips: { gap: space.g8 },
});
