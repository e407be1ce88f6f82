/*
 * Puts the parts of the classic pages together on three sample pages, with texts and states chosen
 * to strain the layout. The invite and sharing pages are each exported bare and inside a
 * `CouplesRoom`, from one shared component, so that both views show the same content. The loading
 * page has just the bare form. Nothing here keeps state: fields and switches hold fixed values and
 * their handlers do nothing.
 */
import { View } from 'react-native';
import { CouplesRoom } from '@/design/theme/stages';
import { IconButton } from './IconButton';
import { IconCalendar, IconPin, IconSearch, IconTimer } from './icons';
import { IconTile, SentMark } from './IconTile';
import { FieldRow } from './FieldRow';
import { LayerRow } from './LayerRow';
import { Page as Document } from './mediaIcons';
import { Page } from './Page';
import { Acts, Pill } from './Pill';
import { QrTile } from './QrTile';
import { Note, Said } from './Said';
import { Plus } from './signs';
import { Skeleton, SkeletonPage, SkeletonRow, SkeletonThread } from './Skeleton';
import { splitName } from './splitName';
import { Card, Group } from './surfaces';
import { Kicker, SectionTitle, SplitTitle, Title } from './titles';

/**
 * A single word with no space to break at, which shows how titles, labels, fields and pills cope
 * when text can't wrap between words.
 */
const long = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft';
/**
 * Stands in wherever a part needs a handler, so that it is drawn as one that can be pressed.
 */
const nothing = () => {};
const search = <IconButton icon={IconSearch} accessibilityLabel="Search" size="compact" />;

export const Invite = () => <InvitePage />;
export const InviteInARoom = () => (
  <CouplesRoom shared="ocean">
    <InvitePage />
  </CouplesRoom>
);
export const Sharing = () => <SharingPage />;
export const SharingInARoom = () => (
  <CouplesRoom shared="ocean">
    <SharingPage />
  </CouplesRoom>
);

/**
 * The title is spread from `splitName`, which gives the lead "the sunday" and the strong end
 * "runners." with its full stop added. The count of 120 is beyond what a badge spells out and
 * shows as "99+". The pills cover the kinds side by side, one of them disabled and one with an
 * overlong label, and the last card is both hero and dashed.
 */
function InvitePage() {
  return (
    <Page onBack={nothing} right={search} gap={14}>
      <Title
        kicker="New circle"
        {...splitName('the sunday runners')}
        body="Only people with the code can ask to join."
      />
      <Card hero>
        <Kicker accent>Invite code</Kicker>
        <QrTile value="https://velmora.app/join/AB12CD" size={120} label="The invite as a code" />
        <Acts>
          <Pill label="Copy the code" kind="on" icon={Document} grow tall onPress={nothing} />
          <Pill label="Share" kind="out" grow tall onPress={nothing} />
        </Acts>
      </Card>
      <SectionTitle count={120}>Asking to join</SectionTitle>
      <Card>
        <SplitTitle lead="Élodie" strong="asks to join" variant="display.2" />
        <Acts>
          <Pill label="Let in" kind="ac" icon={Plus} onPress={nothing} />
          <Pill label="Not now" onPress={nothing} />
          <Pill label="Block" kind="danger" onPress={nothing} />
          <Pill label="Later" kind="ghost" onPress={nothing} />
          <Pill label="Off" kind="on" disabled />
          <Pill label={long} onPress={nothing} />
        </Acts>
        <Said>Élodie is in.</Said>
        <Said error>That code has run out.</Said>
      </Card>
      <Card dashed>
        <Note centre>Nobody else is asking.</Note>
      </Card>
      <Card hero dashed pad={10}>
        <Note>Both at once.</Note>
      </Card>
    </Page>
  );
}

/**
 * `splitName` finds one word in `long`, so there is no lead and just `strong` is passed on. The
 * count of 0 must leave the section without a badge. The `null` between the layer rows is there to
 * show that `Group` skips it and draws no extra line for it.
 */
function SharingPage() {
  return (
    <Page close onBack={nothing} gap={14}>
      <Title strong={splitName(long).strong} centre kicker={long} body={long} />
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 12 }}>
        <SentMark />
        <IconTile icon={IconPin} />
        <IconTile icon={IconPin} tone="wash" size={44} />
        <IconTile icon={IconPin} tone="danger" size={44} />
        <IconTile icon={IconPin} tone="fill" size={44} />
      </View>
      <FieldRow
        label="Code"
        value="AB12CD"
        code
        onChangeText={nothing}
        action={<Pill label="Join" kind="on" tall onPress={nothing} />}
      />
      <FieldRow label="Name" value="" placeholder="What do you call it?" onChangeText={nothing} autoFocus />
      <FieldRow label="Name" value={long} error onChangeText={nothing} />
      <SectionTitle count={0}>{long}</SectionTitle>
      <Group>
        <LayerRow icon={IconPin} label="place" sub="As a distance, never as an address" value onChange={nothing} />
        {null}
        <LayerRow icon={IconTimer} label="activity" value={false} onChange={nothing} />
        <LayerRow icon={IconCalendar} label={long} sub={long} value={false} onChange={nothing} />
      </Group>
    </Page>
  );
}

/**
 * Has no `onBack`, unlike the two pages above, since the sample shows placeholders alone. The
 * wrapping `View` keeps the two rows together, so that the page's gap of 26 doesn't come between
 * them.
 */
export const Loading = () => (
  <Page gap={26}>
    <SkeletonPage label="Loading the plan" lines={3} />
    <View>
      <SkeletonRow />
      <SkeletonRow />
    </View>
    <SkeletonThread />
    <Skeleton height={90} round={22} />
  </Page>
);
