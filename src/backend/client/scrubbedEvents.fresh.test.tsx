import { expect, it, vi } from 'vitest';
import { crashReports } from '@/platform/device/crashReports';
import { scrubForSentry } from './scrub';

it('leaves nothing private in an event of the crash-reporting service, nor in what led to it', async () => {
  vi.spyOn(console, 'info').mockReturnValue();
  let sent = '';
  await crashReports.start({
    address: `http://key@${location.host}/1`,
    environment: 'development',
    scrub(part) {
      const clean = scrubForSentry(part);
      if ('exception' in clean) sent = JSON.stringify(clean);
      return clean;
    },
  });
  const circle: Record<string, unknown> = { mail: 'ada@velmora.example', page: document.body };
  circle.itself = circle;
  console.info('opened', circle, new Error('for ada@velmora.example'));
  await fetch('/favicon.ico?token=opaque-secret');
  const error = new Error('GET https://velmora.example/a.jpg?token=opaque-secret near 52.52001');
  crashReports.capture(error, 'media.sign');
  await vi.waitFor(() => expect(sent).toContain('GET [link] near [coordinate]'));
  expect(sent).toContain('"where":"media.sign"');
  expect(sent).toContain('"category":"console"');
  expect(sent).toContain('"category":"fetch"');
  expect(sent).not.toMatch(/opaque|ada@|52\.52/);
});
