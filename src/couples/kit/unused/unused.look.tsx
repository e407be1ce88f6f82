/*
 * Renders one page that shows the room's controls, rows and surfaces side by side in several of
 * their states, with fixed sample texts. The tabs and the input are live, each through a piece of
 * state held here; the other presses end in a function that does nothing. The scope, the stage and
 * the back target wrap the page from the outside in.
 */
import { useState } from 'react';
import { ScrollView } from 'react-native';
import { Dev2Scope } from '@/design/theme/Dev2Scope';
import { BackTarget } from '@/ui/back';
import { IconHeartSmall, IconPin } from '@/ui/classic/icons';
import { RoomStage } from '../RoomStage';
import { Option, PillChoice, RoomButton, RoundButton, UnderlineTabs } from './controls';
import { Input } from './Input';
import { GoRow, HeroTitle, Kicker, ListRow, RoomTop, SectionTitle } from './rows';
import { HeroCard, ListCard, RoomPage, Tile, TileGrid, WashCard } from './surfaces';

/**
 * Passing this instead of leaving a handler out matters for the look: a ListRow has its chevron,
 * and an Option is enabled, only when there is an onPress.
 */
const nothing = () => {};

export function ClassicRoom() {
  // Has to start with one of the keys given to the tabs, or none would look selected. Only "one"
  // has an icon, so the heart goes when "two" is picked.
  const [tab, setTab] = useState('one');
  const [text, setText] = useState('');
  // Input keeps no text itself, so the value and its setter travel together; without the setter,
  // typing would change nothing in this state.
  const input = { value: text, onChangeText: setText };
  // The samples come in contrasting pairs: a hot tile and a calm one, a picked pill and an
  // unpicked one, a right answer and a wrong one. The null between the list rows puts an empty
  // child through ListCard, and the last Option has no handler, so it shows the disabled form.
  return (
    <Dev2Scope variant="room">
      <RoomStage>
        <BackTarget value={nothing}>
          <RoomPage>
            <RoomTop
              title="Ada and Noor"
              subtitle="Noor · Home"
              bordered
              right={<RoundButton icon={IconHeartSmall} label="Love" tone="ring" onPress={nothing} />}
            />
            <ScrollView contentContainerStyle={{ padding: 22, gap: 12 }}>
              <UnderlineTabs
                options={[
                  { key: 'one', label: 'Together' },
                  { key: 'two', label: 'Apart' },
                ]}
                value={tab}
                onChange={setTab}
                icon={{ one: IconHeartSmall }}
              />
              <HeroCard>
                <Kicker>Today</Kicker>
                <HeroTitle>What would you do with a free week?</HeroTitle>
                <RoomButton label="Answer" onPress={nothing} />
                <RoomButton label="Skip" quiet onPress={nothing} />
                <RoomButton label="Leave" quiet danger onPress={nothing} />
              </HeroCard>
              <SectionTitle label="Places" action="See all" onAction={nothing} />
              <ListCard>
                <ListRow icon={IconPin} title="The river" detail="Where we met" value="2018" onPress={nothing} />
                {null}
                <ListRow icon={IconPin} title="Leave" danger onPress={nothing} />
              </ListCard>
              <TileGrid>
                <Tile icon={IconHeartSmall} title="Questions" detail="Your turn" hot onPress={nothing} />
                <Tile icon={IconPin} title="Dice" detail="Nobody has rolled" onPress={nothing} />
              </TileGrid>
              <PillChoice label="Picked" selected onPress={nothing} />
              <PillChoice label="Not picked" selected={false} onPress={nothing} />
              <WashCard>
                <GoRow title="Memories" detail="Four of them" badge="New" onPress={nothing} />
              </WashCard>
              <Input {...input} label="Title" placeholder="What was it?" heading="Title" note="Both of you see it." />
              <Option label="Right" selected tone="right" onPress={nothing} />
              <Option label="Wrong" selected={false} tone="wrong" />
            </ScrollView>
          </RoomPage>
        </BackTarget>
      </RoomStage>
    </Dev2Scope>
  );
}
