/*
 * Shows the parts of a chat in two sections: the list of circles, which is fixed, and a thread,
 * which answers to taps and typing. The thread keeps what was typed, whether the voice note plays
 * and the picked answer in local state, so nothing is sent anywhere and all of it is lost on
 * unmounting.
 */
import { useState } from 'react';
import {
  Banner,
  Bubble,
  ChatRow,
  CheckinCard,
  Composer,
  DayPill,
  SystemLine,
  useDev2,
  VoiceBubble,
  Waveform,
} from '@/ui/dev2';
import { ANSWERS, BARS, none, PEOPLE, SENDER } from './samples';
import { Section } from './Section';

/**
 * The same sender fills each row, so what differs is the state: unread and live, a voice note, a
 * message that was read, and somebody who is not sharing.
 */
export function Circles() {
  return (
    <Section title="Circles">
      <Banner kicker="Tonight · 20:00" title="Video call with Circle" onAction={none} />
      <ChatRow {...SENDER} feeling="tender" last="An unread message" time="18:00" unread={2} live onPress={none} />
      <ChatRow
        {...SENDER}
        tone="sage"
        last="Voice note"
        time="17:30"
        voice={{ bars: BARS, progress: 0.3, playing: false, onToggle: none }}
        onPress={none}
      />
      <ChatRow {...SENDER} tone="gold" last="A message that was read" time="Mon" onPress={none} />
      <ChatRow {...SENDER} tone="neutral" last="Not sharing" time="" dashed onPress={none} />
    </Section>
  );
}

export function Thread() {
  const { success } = useDev2();
  // Sending only sets this back to an empty text; no bubble is added to the thread.
  const [text, setText] = useState('');
  // Turns only the play state over. The progress stays at 0.4, as no sound runs behind it.
  const [isPlaying, play] = useState(false);
  // Both check-in cards read and set this one value, so an answer on either shows on both.
  const [picked, pick] = useState('home');
  // What the two cards have in common; the second adds its variant and footer after spreading it.
  const asked = { from: SENDER, when: '5 min ago', question: 'Home', questionTail: 'safe?', answers: ANSWERS };
  return (
    <Section title="Thread">
      <DayPill label="Today" />
      <Bubble sender={SENDER} text="A received one, with its sender." meta="17:58" />
      <Bubble sender={SENDER} showSender={false} text="And the next of the same." meta="17:59" />
      <VoiceBubble
        sender={SENDER}
        bars={BARS}
        duration="0:22"
        progress={0.4}
        playing={isPlaying}
        onToggle={() => play(!isPlaying)}
      />
      <Bubble mine text="A sent one." meta="18:00 · read by" readers={PEOPLE.slice(0, 2)} />
      <VoiceBubble mine bars={BARS} duration="0:09" />
      <CheckinCard {...asked} picked={picked} onAnswer={pick} />
      <CheckinCard {...asked} variant="wash" picked={picked} onAnswer={pick} footer="Name answered: on my way" />
      <SystemLine text="Name paused until 18:00" person={SENDER} />
      <Composer
        value={text}
        onChangeText={setText}
        placeholder="Message Circle"
        onSend={() => setText('')}
        onAttach={none}
        onCamera={none}
        chips={['Quick one', 'Quick two']}
        onChip={none}
      />
      <Waveform bars={BARS} progress={0.5} colour={success} />
    </Section>
  );
}
