import { FlashList } from '@shopify/flash-list';
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Text, View } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';

let release = () => {};
afterEach(() => release());

/** Three lines. The first goes at the moment in which the last is found to have grown. */
function Chat() {
  const [keys, setKeys] = useState(['first', 'second', 'last']);
  const [height, setHeight] = useState(60);
  function grow() {
    const row = page.getByText('last').element();
    // The page tells the list first, which asks for the new size a little later.
    new ResizeObserver(() => row.clientHeight === 90 && flushSync(() => setKeys(['second', 'last']))).observe(row);
    setHeight(90);
  }
  return (
    <View style={{ height: 500 }}>
      <FlashList
        data={keys}
        extraData={height}
        keyExtractor={(key) => key}
        renderItem={({ item }) => (
          <Text onPress={grow} style={{ height: item === 'last' ? height : 60 }}>
            {item}
          </Text>
        )}
      />
    </View>
  );
}

it('goes on when a line goes while another is measured', async () => {
  const errors: string[] = [];
  const note = (event: ErrorEvent) => void errors.push(event.message);
  addEventListener('error', note);
  release = show(<Chat />);
  await page.getByText('last').click();
  await expect.element(page.getByText('first')).not.toBeInTheDocument();
  await expect.poll(() => page.getByText('last').element().getBoundingClientRect().top).toBe(60);
  removeEventListener('error', note);
  expect(errors).toEqual([]);
});
