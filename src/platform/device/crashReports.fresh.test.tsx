/*
 * Starts the real browser library, pointed at the test's own host, and reads what it is about to
 * send. Private words are planted in the address, a label and an error, and none may come out.
 */
import { getClient } from '@sentry/browser';
import { expect, it, vi } from 'vitest';
import { crashReports } from './crashReports';

it('sends an error with its place, scrubbed and without the user', async () => {
  // Nothing is loaded yet, so this error is dropped, not kept for later.
  crashReports.capture(new Error('before the start'), 'test.early');
  await crashReports.start({
    address: `http://key@${location.host}/1`,
    environment: 'development',
    scrub: (part) => JSON.parse(JSON.stringify(part).replaceAll('ada@velmora.example', '[email]')),
  });
  let sent = '';
  getClient()?.on('beforeEnvelope', (envelope) => void (sent += JSON.stringify(envelope)));
  // The hash would leak through the event's request, and the label through the note of the click.
  location.hash = 'invitation-k3y';
  document.body.setAttribute('aria-label', 'Chat with Grace');
  document.body.click();
  crashReports.capture(new Error('no mail for ada@velmora.example'), 'test.mail');
  await vi.waitFor(() => expect(sent).toContain('no mail for [email]'));
  expect(sent).toContain('"where":"test.mail"');
  expect(sent).not.toMatch(/ada@|"user"|before the start|Grace|k3y/);
});
