import { expect, it } from 'vitest';
import { scrubForSentry, scrubText } from './scrub';

const token = 'eyJhbGciOiJIUzI1NiJ9.eyJzdWIiOiJhZGEifQ.c2VjcmV0-_x';

it.each([
  ['no mail for ada.l+1@velmora.example.', 'no mail for [email].'],
  ['a@b.co1@d.org @ a@b', '[email][email] @ a@b'],
  ['room 0B8A8F4E-6b1f-4f7e-9c2d-1a2b3c4d5e6f is gone', 'room [id] is gone'],
  ['near -12.34567,8.9', 'near [coordinate],8.9'],
  ['call +49 (170) 123-4567 at 12:30', 'call [number] at 12:30'],
  ['"Dear Grace" is not valid JSON', '"[text]" is not valid JSON'],
  ['Key (email, id)=(ada, 7) already exists.', 'Key (email, id)=([value]) already exists.'],
  [`GET HTTPS://velmora.example/sign/a.jpg?token=${token}: 400`, 'GET [link] 400'],
  [`/sign/a.jpg?token=abc&download=1`, '/sign/a.jpg?token=[token]&download=1'],
  [`Authorization: bearer sbp_0a1b2c, apikey ${token}`, 'Authorization: bearer [token] apikey [token]'],
])('%s becomes %s', (text, clean) => {
  expect(scrubText(text, 300)).toBe(clean);
});

it('cuts what is clean, so that no half of a secret is left over', () => {
  expect(scrubText(`${'x '.repeat(10)}ada@velmora.example`, 24)).toBe(`${'x '.repeat(10)}[ema`);
});

it('leaves nothing that the database refuses, as half an emoji where it cuts', () => {
  expect(scrubText('a\0 \ude00 💛💛', 7)).toBe('a  💛');
});

it('takes a long text without an address in its stride', () => {
  const started = performance.now();
  scrubText('x'.repeat(300_000), 300);
  expect(performance.now() - started).toBeLessThan(2_000);
});

it('cleans an event where it holds words, and places everywhere', () => {
  const event = {
    event_id: 'e1',
    message: 'for ada@velmora.example',
    exception: { values: [{ type: 'Error', value: 'at https://velmora.example/j/k3y', stacktrace: { lineno: 12 } }] },
    breadcrumbs: [{ category: 'fetch', data: { deep: [{ url: 'wss://velmora.example?k=1' }] } }],
    extra: { note: '"secret"' },
    tags: { where: 'map.read', at: '52.52001' },
    contexts: { fix: { lat: 52.52001, speed: 1.25, '13.40495': true } },
  };
  expect(scrubForSentry(event)).toEqual({
    event_id: 'e1',
    message: 'for [email]',
    exception: { values: [{ type: 'Error', value: 'at [link]', stacktrace: { lineno: 12 } }] },
    breadcrumbs: [{ category: 'fetch', data: { deep: [{ url: '[link]' }] } }],
    extra: { note: '"[text]"' },
    tags: { where: 'map.read', at: '[coordinate]' },
    contexts: { fix: { lat: '[coordinate]', speed: 1.25, '[coordinate]': true } },
  });
});

it('takes whatever was written to the console, also what contains itself', () => {
  const screen: Record<string, unknown> = { name: 'ada@velmora.example' };
  screen.parent = { child: screen };
  const crumb = { message: 'x', data: { arguments: [new Error('for ada@velmora.example'), screen] } };
  const [error, copy] = scrubForSentry(crumb).data.arguments as [string, typeof screen];
  expect(error).toBe('Error: for [email]');
  expect(copy.name).toBe('[email]');
  expect(copy.parent).toEqual({ child: copy });
});
