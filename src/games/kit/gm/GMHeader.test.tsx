import { View } from 'react-native';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { GMHeader } from './GMHeader';
import { GMVoicePill } from './GMVoicePill';
import { GMRound, GMSoundButton } from './gmButtons';

const nothing = () => {};

it('leaves the title room beside a full row of buttons on a narrow phone, and the voice its icon', async () => {
  const title = 'Two Truths and a Lie';
  const release = show(
    <View style={{ width: 316 }}>
      <GMHeader
        title={title}
        onClose={nothing}
        right={
          <>
            <GMSoundButton on onPress={nothing} />
            <GMVoicePill live={false} count={0} heard="Annabel is in voice" open={false} onPress={nothing} />
            <GMRound label="End game" onPress={nothing}>
              {null}
            </GMRound>
          </>
        }
      />
    </View>,
  );
  const voice = page.getByRole('button', { name: 'Voice. Annabel is in voice' });
  await expect.element(voice).toBeVisible();
  const box = (locator: typeof voice) => locator.element().getBoundingClientRect();
  expect(box(page.getByText(title)).width).toBeGreaterThanOrEqual(80);
  expect(box(voice).width).toBeGreaterThanOrEqual(38);
  expect(box(page.getByRole('button', { name: 'End game' })).right).toBeLessThanOrEqual(316.5);
  release();
});
