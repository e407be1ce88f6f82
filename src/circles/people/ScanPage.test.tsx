/*
 * Runs the scan page against a camera whose picture is a canvas with a QR code drawn on it, so
 * reading the picture, naming the owner and asking them are tried as one path. The permission is
 * replaced before the page is shown, and the backend's answers go in through the stage. What a
 * test starts is pushed onto a shared list, which is emptied after it.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { permissions } from '@/platform/device/permissions';
import { show } from '@/testing/stage';
import { qrOutline } from '@/ui/parts/QrCode';
import { PeopleStage } from './people.fake';
import { connectLink } from './personalCode';
import { ScanPage } from './ScanPage';

const releases: (() => void)[] = [];
afterEach(() => {
  // Taking all entries out with splice leaves the list empty, so nothing is released again after
  // the next test.
  releases.splice(0).forEach((release) => release());
  vi.restoreAllMocks();
});

/** Holds a QR code in front of the camera. */
function hold(text: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 400 });
  const context = canvas.getContext('2d');
  if (!context) throw new Error('no canvas');
  const { d, side } = qrOutline(text);
  const draw = () => {
    // The transform of the last draw is still in force, and would shrink or shift the white
    // ground.
    context.resetTransform();
    context.fillStyle = 'white';
    context.fillRect(0, 0, 400, 400);
    context.fillStyle = 'black';
    // Scales the outline to 300 pixels and sets it 50 from the top and left, which leaves a white
    // margin of 50 all round. With a side of 30, one unit becomes 10 pixels.
    context.setTransform(300 / side, 0, 0, 300 / side, 50, 50);
    context.fill(new Path2D(d));
  };
  const drawing = setInterval(draw, 50); // a canvas streams only what changes
  releases.push(() => clearInterval(drawing));
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(canvas.captureStream());
}

it('shows whose code is in sight, and asks them only on a press', async () => {
  vi.spyOn(permissions, 'read').mockResolvedValue({ granted: true, mayAsk: true });
  hold(connectLink('ADA4EVER'));
  const asked: unknown[] = [];
  const answers = {
    peek_personal_code: () => [{ display_name: 'Ada', hex_tone: 'rose', standing: 'new' }],
    request_connection_counted: ({ body }: { body: object }) => {
      asked.push(body);
      return 'requested';
    },
  };
  releases.push(
    show(
      <PeopleStage answers={answers}>
        <ScanPage />
      </PeopleStage>,
    ),
  );
  const ask = page.getByRole('button', { name: 'Ask Ada to connect' });
  await expect.element(ask).toBeVisible();
  // Ada's name is on the button by now, so the look has been made while nothing was sent.
  expect(asked).toEqual([]);
  await ask.click();
  await expect.element(page.getByText('Request sent. You can chat once they accept.')).toBeVisible();
  expect(asked).toEqual([{ p_code: 'ADA4EVER' }]);
});

it('offers to allow the camera while the phone would still ask', async () => {
  vi.spyOn(permissions, 'read').mockResolvedValue({ granted: false, mayAsk: true });
  // The refusal is final, which is what swaps the button for the line about the settings.
  vi.spyOn(permissions, 'ask').mockResolvedValue({ granted: false, mayAsk: false });
  releases.push(
    show(
      <PeopleStage>
        <ScanPage />
      </PeopleStage>,
    ),
  );
  const allow = page.getByRole('button', { name: 'Allow camera' });
  await allow.click();
  await expect.element(page.getByText('Camera access for Velmora is off in your phone’s settings.')).toBeVisible();
  await expect.element(allow).not.toBeInTheDocument();
  await page.getByRole('button', { name: 'Enter a code instead' }).click();
  await expect.element(page.getByText('At /people')).toBeVisible();
});
