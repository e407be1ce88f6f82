import { beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { WebViewProps } from '@/platform/screen/webView.types';
import { show } from '@/testing/stage';
import { takeCaptchaToken } from '../captcha';
import { TurnstileChallenge } from './TurnstileChallenge';

let shown: WebViewProps | undefined;
const run = vi.fn<(script: string) => void>();

vi.mock('@/platform/device/config', async (load) => {
  const { config } = await load<typeof import('@/platform/device/config')>();
  return { config: { ...config, turnstileSiteKey: 'a-site-key', siteOrigin: 'https://velmora.example' } };
});
vi.mock('@/platform/screen/webView', async () => {
  const { useEffect, useImperativeHandle } = await import('react');
  function WebView(props: WebViewProps) {
    useImperativeHandle(props.ref, () => ({ run, go() {}, back() {} }));
    useEffect(() => void (shown = props)); // not before the screen around it listens
    return null;
  }
  return { WebView };
});

const OWN = 'https://velmora.example/turnstile?sitekey=a-site-key';
const say = (message: unknown, from = OWN) => shown?.onMessage?.(JSON.stringify(message), from);
const box = page.getByLabelText("Check that you're a person");
let release = () => {};

beforeEach(async ({ onTestFinished }) => {
  shown = undefined;
  release = show(<TurnstileChallenge />);
  onTestFinished(() => release());
  await vi.waitUntil(() => shown);
});

it('takes a proof from the captcha page alone, and only one that can be one', () => {
  const token = 'x'.repeat(11);
  say({ type: 'token', token }, 'https://challenges.cloudflare.com/turnstile');
  say({ type: 'token', token }, 'http://velmora.example/turnstile');
  say({ type: 'token', token }, 'https://velmora.example.thief.example/');
  shown?.onMessage?.('{"type":', OWN);
  for (const wrong of [null, 'token', { type: 'token' }, { type: 'token', token: 'x'.repeat(10) }]) say(wrong);
  say({ type: 'token', token: 'x'.repeat(4096) });
  expect(takeCaptchaToken()).toBeUndefined();
  say({ type: 'token', token }, 'HTTPS://Velmora.example');
  expect(takeCaptchaToken()).toBe(token);
});

it('asks for the next proof when one was used, and forgets the last one when the screen goes', () => {
  say({ type: 'token', token: 'the first proof' });
  run.mockClear();
  takeCaptchaToken();
  expect(run).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('turnstile.reset'));
  say({ type: 'token', token: 'the second proof' });
  say({ type: 'expired' });
  expect(takeCaptchaToken()).toBeUndefined();
  say({ type: 'token', token: 'the third proof' });
  release();
  expect(takeCaptchaToken()).toBeUndefined();
});

it('shows while the person has something to do', async () => {
  expect(box.query()).toBeNull();
  say({ type: 'interactive' });
  await expect.element(box).toBeVisible();
  say({ type: 'token', token: 'a good proof' });
  await expect.poll(() => box.query()).toBeNull();
});

it('stays with the captcha page and its service', () => {
  expect(shown?.page).toEqual({ url: `${OWN}&theme=light` });
  const mayLoad = (url: string) => shown?.mayLoad?.({ url, topFrame: true });
  const allowed = [OWN, 'https://challenges.cloudflare.com/x', 'about:blank'];
  const refused = ['https://elsewhere.example/', 'about:blank#x', 'http://velmora.example/', 'javascript:0', ''];
  expect(allowed.filter(mayLoad)).toEqual(allowed);
  expect(refused.filter(mayLoad)).toEqual([]);
});
