/*
 * Lays the settings parts out as sample screens with fixed content, to be looked at in many
 * states: long words, values still loading, buttons that are busy or off. A little local state
 * lets some of the controls answer a press. `Screen` gives each page a way back, and `room` wraps
 * the same screens once more in another scope, so one set of content serves both looks.
 */
import { type ComponentProps, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { Dev2Scope, useDev2 } from '@/design/theme/Dev2Scope';
import { BackTarget } from '../../back';
import { IconBell, IconCamera, IconKey, IconMoon, IconPlus } from '../icons';
import { AccordionRow } from './AccordionRow';
import { BigButton } from './BigButton';
import { ChoiceCard, RadioMark } from './choices';
import { Field } from './Field';
import { IconTile } from './IconTile';
import { IconBattery, IconBin, IconDevice, IconPin } from './icons';
import { LinkRow } from './LinkRow';
import { ListCard } from './ListCard';
import { Page } from './Page';
import { Pill, Pills } from './Pill';
import { QuietRange, QuietTimes } from './quietHours';
import { Row } from './Row';
import { Gap, Stack } from './spacing';
import { Card, Group, HeroBox } from './surfaces';
import { Foot, Kicker, Note, Para, Said, SectionTitle, Title } from './texts';
import { Toggle, ToggleSkeleton } from './toggles';
import { WashBanner } from './WashBanner';
import { Weekdays } from './Weekdays';

/**
 * One word without a blank. It shows whether a title, label or row copes with text that has no
 * natural place to break.
 */
const long = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft';
/**
 * Does nothing, yet passing it counts: a `Row` with an `onPress` can be pressed and gets a
 * chevron.
 */
const none = () => {};

/**
 * With a `BackTarget` around it the top bar has a way back to draw. A page with `tab` or `head`
 * has no top bar, so there the target goes unused.
 */
const Screen = (props: ComponentProps<typeof Page>) => (
  <BackTarget value={none}>
    <Page {...props} />
  </BackTarget>
);

/**
 * Returns a component and not an element. `Look` therefore renders inside the scope, and a
 * `useDev2` call in its body, like the one in `Rows`, reads the room's palette.
 */
const room = (Look: () => ReactNode) => () => (
  <Dev2Scope variant="room" shared="ocean">
    <Look />
  </Dev2Scope>
);

/**
 * Only the switch for the quiet hours holds state; the others stay as they are drawn. The bare
 * `false` among the rows plays a row that a condition left out, which must not bring a dividing
 * line.
 */
export function Notifications() {
  const [isQuiet, setQuiet] = useState(true);
  return (
    <Screen title="Notifications">
      <Title lead="What may" strong="reach you." body="Each circle can still be muted on its own." />
      <Gap h={20} />
      <HeroBox>
        <QuietTimes
          from="22:00"
          until="07:00"
          right={<Toggle value={isQuiet} onChange={setQuiet} label="Quiet hours" />}
          note="Calls from your partner still ring."
          onPress={none}
        />
      </HeroBox>
      <SectionTitle sub="What you hear of the people in your circles">People</SectionTitle>
      <Gap h={12} />
      <Group>
        <Row icon={IconBattery} title="Low battery" right={<Toggle value onChange={none} label="Low battery" />} />
        {false}
        <Row
          icon={IconPin}
          title="Somebody nearby"
          sub="When a person who is close starts to share their place"
          right={<Toggle value={false} onChange={none} label="Somebody nearby" />}
        />
        <Row icon={IconBell} title="Check-ins" right={<ToggleSkeleton />} />
      </Group>
      <Foot>Changes reach your other phones within a minute.</Foot>
    </Screen>
  );
}

/**
 * `danger` gives the bar the destroy colour and `close` turns its arrow into a cross. "Your
 * profile" stands in the list twice, so that two equal items can be seen side by side.
 */
export function DeleteAccount() {
  return (
    <Screen title="Delete account" danger close>
      <Title strong="Gone means gone" body="Nobody can bring it back, not even we." />
      <Gap h={18} />
      <Stack>
        <ListCard
          title="What goes"
          tone="warn"
          items={['Your messages, photos and voice notes in every circle', 'Your profile', 'Your profile']}
        />
        <ListCard title="What stays" items={['What the others have written']} />
        <Field label="Your name" placeholder="Type it to go on" error="That is not your name yet." />
        <BigButton label="Delete my account" kind="destroy" />
        <BigButton label="Keep it" kind="secondary" onPress={none} />
        <Said error>The account could not be deleted. Try again in a moment.</Said>
        <Said>{''}</Said>
      </Stack>
    </Screen>
  );
}

export function Rows() {
  // Read here because `iconInk` takes a finished colour, not the name of a tone.
  const { warning } = useDev2();
  const [isOpen, setOpen] = useState(true);
  // The rows go through the rules of `Row`. `selected={false}` still makes a radio, while leaving
  // it out makes none. A `RadioMark` in `right` keeps the chevron away, as that only comes by
  // itself when there is an `onPress` and no `right`. The row with extra words spells them out in
  // its label, because the label replaces the title and the line below it.
  return (
    <Screen title={`All the rows, ${long}`} right={<Pill label="Edit" kind="ghost" onPress={none} />}>
      <Group>
        <Row title="Plain" />
        <Row icon={IconKey} title="Leads on" onPress={none} />
        <Row icon={IconDevice} iconTone="wash" title="Pixel 8" sub="This phone, seen just now" onPress={none} />
        <Row
          icon={IconMoon}
          iconInk={warning}
          title={long}
          sub={long}
          onPress={none}
          extra={<Note>Extra words</Note>}
          accessibilityLabel={`${long}. ${long}. Extra words`}
        />
        <Row icon={IconBin} title="Sign out everywhere" danger onPress={none} />
        <Row title="Every day" selected onPress={none} right={<RadioMark on />} />
        <Row title="On some days" selected={false} onPress={none} right={<RadioMark on={false} />} />
        <AccordionRow title="Who sees my place?" open body={['Your circles.', 'Your circles.']} onToggle={none} />
        <AccordionRow title={`And ${long}?`} open={isOpen} body={[long]} onToggle={() => setOpen(!isOpen)} />
        <AccordionRow title="Closed" open={false} body={[]} onToggle={none} />
        <LinkRow label="Read the whole policy" onPress={none} />
      </Group>
    </Screen>
  );
}

export function Buttons() {
  // Monday, Tuesday and Sunday.
  const [days, setDays] = useState([1, 2, 7]);
  // Builds a new array each time, so React sees a change. From [1, 2, 7], pressing 2 gives [1, 7]
  // and pressing 5 gives [1, 2, 7, 5]. The order doesn't matter, as `Weekdays` only asks whether a
  // day is included.
  const toggle = (day: number) => setDays(days.includes(day) ? days.filter((each) => each !== day) : [...days, day]);
  // As a tab the page draws just `right` at its top, with no title or way back. The kinds are
  // listed by hand because a type can't be looped over at run time, and `as const` keeps them
  // narrow enough for `kind`. `QuietTimes` gets no `until` here, which shows it half loaded.
  return (
    <Screen tab right={<Pill label="Your circles" kind="ac" onPress={none} />}>
      <Stack>
        <Pills>
          {(['on', 'ac', 'plain', 'danger', 'destroy', 'ghost', 'dashed'] as const).map((kind) => (
            <Pill key={kind} label={`Kind ${kind}`} kind={kind} icon={IconPlus} onPress={none} />
          ))}
          <Pill label="Off" disabled onPress={none} />
          <Pill label="Delete" kind="destroy" icon={IconBin} iconOnly onPress={none} />
          <Pill label={long} kind="ac" onPress={none} />
        </Pills>
        <BigButton label="Save" onPress={none} />
        <BigButton label="Saving…" busy onPress={none} />
        <BigButton label="Save" disabled onPress={none} />
        <BigButton label="Leave the circle" kind="danger" onPress={none} />
        <BigButton label={long} kind="secondary" onPress={none} />
        <QuietRange from="22:00" until="07:00" onPress={none} />
        <Weekdays days={days} onToggle={toggle} />
        <Weekdays days={[3]} onToggle={none} disabled />
        <WashBanner icon={IconMoon} label="Quiet hours are on until 07:00" onPress={none} />
        <HeroBox>
          <QuietTimes from="22:00" right={<ToggleSkeleton />} onPress={none} />
        </HeroBox>
      </Stack>
    </Screen>
  );
}

export function Cards() {
  // The `head` takes the place of the top bar and stands outside the scroll view, so it stays put
  // while the cards move. One of the fields takes the focus at once, to show how it looks in use.
  return (
    <Screen head={<Title kicker="New goal" strong="Save together" />}>
      <Stack>
        <ChoiceCard title="Together" sub="Everybody adds to one pot" on onPress={none} />
        <ChoiceCard title="Each for themselves" on={false} onPress={none} />
        <Field label="How much" leading="€" defaultValue="250" keyboardType="numeric" trailing={<Note>a month</Note>} />
        <Field label="In use" autoFocus placeholder="A name for it" />
        <Card>
          <Kicker>Glass</Kicker>
          <Para>A paragraph that tells what this is about, on more than one line of text.</Para>
          <Para promise>We never sell what you write here, and never read it.</Para>
        </Card>
        <Card warn>
          <Kicker accent>Warning</Kicker>
        </Card>
        <Card wash>
          <Para>Wash</Para>
        </Card>
        <Card dashed pad={10}>
          <Para>Dashed</Para>
        </Card>
        <View style={{ flexDirection: 'row', gap: 12 }}>
          <IconTile icon={IconCamera} />
          <IconTile icon={IconCamera} tone="wash" size={36} />
          <IconTile icon={IconCamera} tone="danger" />
        </View>
        <Note centre>Small print in the middle</Note>
      </Stack>
    </Screen>
  );
}

/**
 * Built once, when the module loads. Calling `room` during a render would make a new component
 * type each time and throw away the state inside.
 */
export const NotificationsInARoom = room(Notifications);
export const RowsInARoom = room(Rows);
export const ButtonsInARoom = room(Buttons);
export const CardsInARoom = room(Cards);

// Matches exactly the label that `QuietTimes` falls back to without both times, as in the last box
// of `Buttons`. The anchors keep longer labels out.
Buttons.shortNames = /^Quiet hours$/; // while the hours are on their way
