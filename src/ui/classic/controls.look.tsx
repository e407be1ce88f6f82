/*
 * Lays out the buttons and small controls in their states on sheets, to be looked at. Each sheet
 * is exported twice, once as it is and once inside a CouplesRoom, so the same states can be
 * compared on both grounds. States such as working, done and busy are set by props, so no action
 * has to run. Sheet gives the ground and the scrolling, Row the wrapping lines.
 */
import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { CouplesRoom } from '@/design/theme/stages';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';
import { ActionChip, linkText } from './ActionChip';
import { Badge } from './Badge';
import { Button } from './Button';
import { Chip } from './Chip';
import { IconButton } from './IconButton';
import { IconCalendar, IconGift, IconPin, IconSearch, IconTimer } from './icons';
import { SaveDown } from './mediaIcons';
import { Rule } from './Rule';
import { Cross, Plus } from './signs';
import { Spinner, TickDot } from './Tick';

/**
 * One word without a space, so it can't break between words. It shows what a control does with a
 * label wider than its row.
 */
const long = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft';

export const Buttons = () => <ButtonStates />;
/**
 * The states are a component of their own, so that their useTheme call runs beneath the room and
 * not above it. With the hook up here, the colours passed by hand would be those from outside the
 * room.
 */
export const ButtonsInARoom = () => (
  <CouplesRoom shared="ocean">
    <ButtonStates />
  </CouplesRoom>
);
export const Small = () => <SmallControls />;
/**
 * Wrapped for the same reason as the buttons: SmallControls reads its colours inside the room.
 */
export const SmallInARoom = () => (
  <CouplesRoom shared="ocean">
    <SmallControls />
  </CouplesRoom>
);

function ButtonStates() {
  // Needed for the buttons whose ground or edge is replaced through style, which shows that a
  // caller's style reaches the button.
  const { c } = useTheme();
  // Buttons with flex 1 share their row in equal parts, so a working or done button stands beside
  // another of the same width. The tertiary ones have no flex and keep their own width.
  return (
    <Sheet>
      <Button label="Send" />
      <Button label="Send" icon={SaveDown} style={{ backgroundColor: c.gold }} />
      <Row>
        <Button label="Not now" kind="secondary" style={{ flex: 1 }} />
        <Button label="Leave" kind="secondary" tone="danger" icon={Cross} style={{ flex: 1 }} />
      </Row>
      <Row>
        <Button label="Working" state="working" style={{ flex: 1 }} />
        <Button label="Sent" state="done" style={{ flex: 1 }} />
      </Row>
      <Row>
        <Button label="Working" kind="secondary" tone="danger" state="working" style={{ flex: 1 }} />
        <Button label="Off" disabled style={{ flex: 1 }} />
      </Row>
      <Button label={long} kind="secondary" icon={IconPin} />
      <Button label="Answer with your camera" kind="secondary" style={{ borderColor: c['call.answer'] }}>
        <Text variant="label">Answer with your camera</Text>
      </Button>
      <Button label="Add a plan" kind="tertiary" icon={Plus} />
      <Row>
        <Button label="Remove" kind="tertiary" tone="danger" />
        <Button label="Saving" kind="tertiary" state="working" />
        <Button label="Saved" kind="tertiary" state="done" />
      </Row>
      <Button label="Off" kind="tertiary" disabled />
      <Button label={long} kind="tertiary" icon={Plus} />
    </Sheet>
  );
}

function SmallControls() {
  const { c } = useTheme();
  // What the icon buttons have in common. It is spread first, so each one below names only what
  // sets it apart.
  const button = { icon: IconSearch, accessibilityLabel: 'Search' };
  // The lists are marked as const because plain strings wouldn't fit the types of variant and
  // tone; each entry is its button's key as well. The box behind the dark surface has a fixed
  // colour, so those buttons stand on the same ground in either theme. The badges show a count of
  // one digit and one of three.
  return (
    <Sheet>
      <Row>
        {(['sunken', 'outline', 'accent', 'plain'] as const).map((variant) => (
          <IconButton key={variant} {...button} variant={variant} />
        ))}
        <IconButton {...button} size="compact" iconSize="sm" />
        <IconButton {...button} busy />
        <IconButton {...button} disabled />
      </Row>
      <Row>
        {(['default', 'muted', 'accent', 'danger'] as const).map((tone) => (
          <IconButton key={tone} {...button} variant="outline" tone={tone} />
        ))}
        <IconButton {...button} variant="outline" tone="accent" lifted />
        <IconButton {...button} variant="plain" lifted badge={<Badge count={120} />} />
      </Row>
      <View style={{ backgroundColor: '#3A4A5C', padding: 12, borderRadius: 18 }}>
        <Row>
          <IconButton {...button} surface="dark" />
          <IconButton {...button} surface="dark" variant="accent" />
          <IconButton {...button} surface="dark" variant="outline" lifted badge={<Badge count={3} />} />
        </Row>
      </View>
      <Rule />
      <Row>
        {(['accent', 'danger', 'quiet'] as const).map((tone) => (
          <ActionChip key={tone} label="Remind me" tone={tone} icon={IconTimer} />
        ))}
        <ActionChip label="Gift" icon={IconGift} selected />
        <ActionChip label="Off" disabled />
        <ActionChip label={long} tone="quiet" icon={IconCalendar} />
      </Row>
      <Rule dashed />
      <Row>
        <Chip label="Tonight" />
        <Chip label="Tonight" selected tick />
        <Chip label="Tomorrow" variant="gold" />
        <Chip label="Tomorrow" variant="gold" selected tick />
        <Chip label={long} selected tick />
      </Row>
      <Row>
        <Spinner color={c.gold} />
        <Spinner size={26} color={c.gold} track={c.rule} />
        <TickDot fill={c.gold} color={c['bg.page']} />
        <TickDot size={30} fill={c.ink} color={c['ink.on']} />
        <Text>
          Read <Text style={linkText}>the terms</Text> first.
        </Text>
      </Row>
    </Sheet>
  );
}

/**
 * Paints the page's ground from the theme it is drawn in, so inside a room it takes that room's
 * colour. The padding is on the content and not on the ScrollView, so it scrolls along.
 */
function Sheet({ children }: { children: ReactNode }) {
  const { c } = useTheme();
  return (
    <ScrollView style={{ flex: 1, backgroundColor: c['bg.page'] }} contentContainerStyle={{ padding: 22, gap: 14 }}>
      {children}
    </ScrollView>
  );
}

/**
 * Wraps, so a row with more controls than fit goes on in the next line instead of running off the
 * edge.
 */
const Row = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 }}>{children}</View>
);
