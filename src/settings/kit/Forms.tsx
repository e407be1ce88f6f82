/*
 * Shows the kit page's samples for lists, an accordion, text inputs and code boxes, all inside one
 * titled section. The toggle's value belongs to the parent, which shares it with the checks
 * section, so a tap here goes up through `onChange` and comes back as a new `value`. Only the
 * letters in the code boxes are kept here; the rows and the code card call a handler that does
 * nothing.
 */
import { useState } from 'react';
import {
  Accordion,
  CodeBoxes,
  CodeCard,
  DText,
  IconBell,
  IconKey,
  IconLock,
  Input,
  ListGroup,
  ListRow,
  Toggle,
  useDev2,
} from '@/ui/dev2';
import { none } from './samples';
import { Section } from './Section';

type Props = { value: boolean; onChange: (value: boolean) => void };

export function Forms({ value, onChange }: Props) {
  const { text, accent } = useDev2();
  // Starts with three letters, so the boxes are seen partly filled. What is typed goes through
  // `setCode` and back in as `letters`; the code card below has its own fixed text and doesn't
  // follow it.
  const [code, setCode] = useState('AB1');
  return (
    <Section title="Lists and forms">
      <ListGroup title="List group">
        <ListRow title="Row with icon" sub="Second line" icon={<IconBell color={text} />} onPress={none} />
        <ListRow title="Accent tile" value="Value" accent icon={<IconKey color={accent.text} />} onPress={none} />
        <ListRow
          title="With a toggle"
          icon={<IconLock color={text} />}
          trailing={<Toggle small label="With a toggle" value={value} onChange={onChange} />}
        />
        <ListRow title="Danger row" danger onPress={none} />
      </ListGroup>
      <Accordion
        items={[
          { title: 'First question', body: <DText s="body.sm">Its answer, in a sentence or two.</DText> },
          { title: 'Second question', body: <DText s="body.sm">One at a time is open.</DText> },
        ]}
      />
      <Input label="Label" placeholder="Placeholder" />
      <Input label="With an error" defaultValue="Text" error="A sentence about what went wrong" />
      <CodeBoxes letters value={code} onChange={setCode} />
      <CodeCard code="ABC123" expiresIn="9:42" onShare={none} onCopy={none} />
    </Section>
  );
}
