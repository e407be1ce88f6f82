/*
 * Provides the ground and the header for the screens around a chat. ChatxStage sets the page
 * colour and hands ChatxGround to BlurStage separately from the children. ChatxHeader is placed
 * among those children by the screen itself, and uses the top inset to keep clear of the status
 * bar.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BlurStage } from '@/design/theme/BlurStage';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { SettingsAmbient } from '@/ui/dev2/settings/SettingsAmbient';
import { RoundBack } from '@/ui/dev2/settings/Top';
import { useChatx } from './chatx';

type GroundProps = {
  /** A third light, in the upper left. */
  extraOrb?: boolean;
};

/** What the screens around a chat stand on. */
export function ChatxStage({ extraOrb, children }: GroundProps & { children?: ReactNode }) {
  // Not the same as p.page: on a light ground these screens are pure white.
  const { page } = useChatx();
  return (
    <BlurStage ground={<ChatxGround extraOrb={extraOrb} />} style={{ backgroundColor: page }}>
      {children}
    </BlurStage>
  );
}

export function ChatxGround({ extraOrb = false }: GroundProps) {
  const { p, dark } = useChatx();
  // The gradient fades out at 65% of its radius. The orb is 440 wide, so that is 0.65 × 220 = 143
  // from a centre at 120 across and 80 down, which keeps its edge from showing.
  const light = dark ? p.deepA(0.5) : 'rgba(255,255,255,0.5)';
  return (
    <>
      <SettingsAmbient />
      {extraOrb && (
        <View
          aria-hidden
          style={[
            styles.orb,
            backgroundImage(`radial-gradient(circle closest-side at 50% 50%, ${light}, ${p.deepA(0)} 65%)`),
          ]}
        />
      )}
    </>
  );
}

type HeaderProps = {
  title?: string;
  onBack: () => void;
  /** Stands beside the way back, in place of the title. */
  children?: ReactNode;
};

/**
 * Children replace the title and the spacer together and so have the rest of the row to
 * themselves. Only null or undefined bring the title back: false would leave nothing beside the
 * back button.
 */
export function ChatxHeader({ title, onBack, children }: HeaderProps) {
  const { top } = useSafeAreaInsets();
  const lines = useRoomyLine();
  return (
    <View style={[styles.header, { paddingTop: top + 4 }]}>
      <RoundBack onPress={onBack} />
      {children ?? (
        <>
          <DText s="name" weight="600" numberOfLines={lines} accessibilityRole="header" style={styles.title}>
            {title}
          </DText>
          <View style={styles.spacer} />
        </>
      )}
    </View>
  );
}

/**
 * The spacer stands opposite the back button, so that the title is centred between two sides and
 * not pushed to the right.
 */
const styles = StyleSheet.create({
  orb: { position: 'absolute', left: -100, top: -140, width: 440, height: 440, pointerEvents: 'none' },
  header: { flexDirection: 'row', alignItems: 'center', gap: space.g10, paddingHorizontal: space.gutter },
  title: { flex: 1, minWidth: 0, textAlign: 'center' },
  spacer: { width: 40 },
});
