import type {} from '@vitest/browser-playwright';
import { useState } from 'react';
import { Pressable, type ScrollView, Text, TextInput, View } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { ElasticScrollView } from './ElasticScrollView';
import { FormScroll } from './FormScroll';
import { rubberBand } from './rubberBand';

let release = () => {};
afterEach(() => release());

const send = (type: string, x: number, y: number, more = {}) =>
  cdp().send('Input.dispatchMouseEvent', { type, x, y, button: 'left', buttons: 1, ...more } as never);

it('x', async () => {
  const refreshed = vi.fn();
  release = show(
    <ElasticScrollView onRefresh={refreshed} testID="list">
      {Array.from({ length: 30 }, (_, i) => (
        <View key={i} style={{ height: 60 }}>
          <Text>Row {i}</Text>
        </View>
      ))}
    </ElasticScrollView>,
  );
  await expect.element(page.getByText('Row 3')).toBeVisible();
  const row = page.getByText('Row 3').element();
  const before = row.getBoundingClientRect();
  await send('mousePressed', 100, 100);
  for (let y = 100; y <= 400; y += 10) await send('mouseMoved', 100, y);
  console.log(JSON.stringify(before), JSON.stringify(row.getBoundingClientRect()), window.innerHeight, devicePixelRatio, frameElement?.getBoundingClientRect(), page.getByText('Release to refresh').query()?.textContent);
  await send('mouseReleased', 100, 400);
  await new Promise((r) => setTimeout(r, 100));
  console.log(refreshed.mock.calls.length, page.getByText('Refreshing').query()?.textContent);
});
void useState; void Pressable; void TextInput; void FormScroll; void rubberBand; void (0 as unknown as ScrollView);
