import { FlashList } from '@shopify/flash-list';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { type Message, toMessage } from '@/backend/models/message';
import { show } from '@/testing/stage';
import type { Line } from '../lines/threadLines';
import { useThreadScroll } from './useThreadScroll';

let release = () => {};
afterEach(() => release());

const messages: Message[] = Array.from({ length: 40 }, (_, n) => toMessage({ id: `m${n}`, kind: 'text' }));
const view = { messages, me: null, myMemberId: null, isReady: true, unread: undefined };
const nothing = () => {};
const calls = {
  loadOlder: async () => {},
  markRead: nothing,
  clearNotifications: nothing,
  say: nothing,
  heardFrom: nothing,
};

/** A chat opened at its message 20, with a photo right above that. */
function Chat() {
  const scroll = useThreadScroll('m20', { ...view, hasOlder: false, loadingOlder: false, isSeen: true }, calls);
  return (
    <View style={{ height: 500 }}>
      <FlashList
        {...scroll.props}
        data={messages.map(({ id }) => ({ key: id }) as Line)}
        keyExtractor={({ key }) => key}
        renderItem={({ item: { key } }) => (key === 'm19' ? <Photo /> : <Text style={{ height: 60 }}>{key}</Text>)}
      />
      <Text>{scroll.isPlaced ? 'Open' : 'Opening'}</Text>
    </View>
  );
}

function Photo() {
  const [height, setHeight] = useState(180);
  return (
    <Text onPress={() => setHeight(height + 140)} style={{ height }}>
      Photo
    </Text>
  );
}

const element = (text: string) => page.getByText(text, { exact: true });
const top = (text: string) => element(text).element().getBoundingClientRect().top;
/** Its lower end is in sight. */
const loadPhoto = () => (element('Photo').element() as HTMLElement).click();

it('keeps the message that was looked for in its place while a photo above it loads, and then the one that is read', async () => {
  release = show(<Chat />);
  await expect.element(element('Open')).toBeVisible();
  expect(top('m20')).toBe(52);
  loadPhoto();
  await expect.poll(() => top('Photo')).toBe(52 - 320);
  expect(top('m20')).toBe(52);

  await element('m20').wheel({ delta: { y: -30 } });
  await expect.poll(() => top('m20')).toBe(82);
  await new Promise((resolve) => setTimeout(resolve, 500)); // the reader reads
  loadPhoto();
  await expect.poll(() => top('Photo')).toBe(82 - 460);
  expect(top('m20')).toBe(82);
});
