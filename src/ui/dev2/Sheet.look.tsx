/*
 * Shows the `Sheet` in its several shapes with fixed content. `Menu`, `Split`, `TooLong` and
 * `WithoutHeading` each lay a sheet over `Ground`, which puts coloured bars beneath, and `InARoom`
 * wraps `Menu` in another colour scope. `Rows` is the common filling, so the shapes differ by the
 * sheet's own props and not by what stands in them.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { BlurStage } from '@/design/theme/BlurStage';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { IconBell, IconGear, IconKey, IconLock } from './icons';
import { ListGroup } from './ListGroup';
import { ListRow } from './ListRow';
import { Sheet } from './Sheet';
import { SheetScroll } from './SheetScroll';

/**
 * `Sheet` leaves it to its caller to take it away, so one that is closed here slides out and stays
 * mounted.
 */
const none = () => {};

export const Menu = () => (
  <Ground>
    <Sheet onClose={none} kicker="Circle" title="More" sub="Only you see these settings.">
      <Rows />
    </Sheet>
  </Ground>
);

/**
 * The `tail` turns the title into a split headline. Without the close button the heading keeps no
 * room free at its right.
 */
export const Split = () => (
  <Ground>
    <Sheet onClose={none} kicker="Send" title="What's" tail="happening?" accent soft closeButton={false}>
      <Rows />
    </Sheet>
  </Ground>
);

export const InARoom = () => (
  <Dev2Scope variant="room" shared="ocean">
    <Menu />
  </Dev2Scope>
);

/** The list scrolls inside the sheet, which ends below the status bar. */
export const TooLong = () => (
  <Ground>
    <Sheet onClose={none} title="Everything that this circle ever planned, wished for and forgot about again">
      <SheetScroll>
        <View style={{ gap: 12 }}>
          <Rows />
          <Rows />
          <Rows />
          <Rows />
          <Rows />
        </View>
      </SheetScroll>
    </Sheet>
  </Ground>
);

/**
 * With neither kicker nor title, `Heading` returns null, so just the drag handle stands above the
 * words.
 */
export const WithoutHeading = () => (
  <Ground>
    <Sheet onClose={none} closeButton={false}>
      <DText>Nothing but these words.</DText>
    </Sheet>
  </Ground>
);

function Rows() {
  const { muted } = useDev2();
  return (
    <ListGroup>
      <ListRow title="Notifications" sub="Off" icon={<IconBell color={muted} />} onPress={none} />
      <ListRow title="Invite with a code" icon={<IconKey color={muted} />} onPress={none} />
      <ListRow title="Lock" value="After a minute" icon={<IconLock color={muted} />} onPress={none} />
      <ListRow title="Settings" icon={<IconGear color={muted} />} onPress={none} />
    </ListGroup>
  );
}

/** A screen with something on it for the scrim to blur. */
function Ground({ children }: { children: ReactNode }) {
  // Each bar's colour is also its key, so the four have to differ.
  const { page, accent, text } = useDev2();
  const ground = (
    <View style={{ flex: 1, padding: 24, gap: 24, backgroundColor: page }}>
      {[accent.base, accent.deep, text, accent.wash].map((colour) => (
        <View key={colour} style={{ height: 90, borderRadius: 20, backgroundColor: colour }} />
      ))}
    </View>
  );
  // The stage gives the sheet something to blur. Where `useBlurTarget` answers null, `Sheet` draws
  // a solid panel and `Scrim` leaves out its blur.
  return <BlurStage ground={ground}>{children}</BlurStage>;
}

Menu.shortNames = /^Lock$/; // a row is called by its title
