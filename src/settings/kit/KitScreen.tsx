/*
 * Puts the pieces of the kit on one long scrolling page, over a ground that glass surfaces can
 * blur. `Kit` holds the two states that sections share: one on/off value for the checks and the
 * forms, and whether the sheet is open. Sections report taps through callbacks, and the sheet is
 * drawn beside the scrolling page, not inside it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { OB_PHOTOS } from '@/account/onboarding/photos';
import { Games3DKit } from '@/games/kit/pieces/Games3DKit';
import { BlurStage, DText, GlassCard, LiveEmojiKit, PhotoGround, ScreenAmbient, SplitHeadline, space } from '@/ui/dev2';
import { KitSheet, SheetSection, TabBars } from './Bars';
import { Calls } from './Calls';
import { Circles, Thread } from './Chats';
import { Checks, Chips, Segments } from './Choices';
import { Forms } from './Forms';
import { KitHead } from './KitHead';
import { LongPage } from './LongPage';
import { MotionSection } from './MotionSection';
import { Hexagons, Home } from './Presence';
import { RoomKit } from './RoomKit';
import { Buttons, Surfaces } from './Surfaces';

/** Every piece that screens are made of, to be seen and tried. Only its address leads here. */
export function KitScreen() {
  // The ambient orbs are handed over as the ground, apart from the content, because the stage
  // needs to know what lies behind the glass.
  return (
    <BlurStage ground={<ScreenAmbient variant="orbs" />}>
      <Kit />
    </BlurStage>
  );
}

/**
 * `LongPage` measures and rests each direct child by itself. Sections should therefore stay direct
 * children: a fragment around several would count as one part, and all of them would keep moving
 * while one is in sight.
 */
function Kit() {
  const insets = useSafeAreaInsets();
  const [isOn, turn] = useState(true);
  // The sheet is mounted only while this is true, so closing it also drops whatever state it held.
  // Both the sheet section and the tab bars open it through `openSheet`.
  const [isSheetOpen, setSheetOpen] = useState(false);
  const openSheet = () => setSheetOpen(true);
  // The insets keep the content clear of the system bars, and the extra space lets the last piece
  // scroll well up from the bottom edge. With a bottom inset of 34 and a `sectionTop` of 30, the
  // bottom padding would be 34 + 180 = 214.
  const padding = { paddingTop: insets.top, paddingBottom: insets.bottom + 6 * space.sectionTop };
  return (
    <>
      <LongPage contentContainerStyle={padding}>
        <KitHead />
        <Surfaces />
        <Buttons />
        <Chips />
        <Checks value={isOn} onChange={turn} />
        <Segments />
        <Forms value={isOn} onChange={turn} />
        <Hexagons />
        <Home />
        <Circles />
        <Thread />
        <Calls />
        <MotionSection />
        <SheetSection onOpen={openSheet} />
        <TabBars onCentre={openSheet} />
        <RoomKit />
        <View style={styles.photo}>
          <PhotoGround uri={OB_PHOTOS.rooftop}>
            <View style={styles.onPhoto}>
              <SplitHeadline lead="Photo" tail="ground." />
              <GlassCard>
                <DText s="body.sm">Glass over the onboarding ground</DText>
              </GlassCard>
            </View>
          </PhotoGround>
        </View>
        <View style={styles.panel}>
          <Games3DKit />
        </View>
        <View style={styles.panel}>
          <LiveEmojiKit />
        </View>
      </LongPage>
      {isSheetOpen && <KitSheet onClose={() => setSheetOpen(false)} />}
    </>
  );
}

const styles = StyleSheet.create({
  photo: { height: 280 },
  onPhoto: { flex: 1, justifyContent: 'flex-end', gap: space.g14, padding: space.gutter },
  panel: { paddingTop: space.sectionTop, paddingHorizontal: space.gutter },
});
