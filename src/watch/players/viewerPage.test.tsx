/*
 * Runs the viewer page in a web view against real peer connections of the same browser, with a
 * canvas of one colour as the picture of the other phone. A test opens the viewer, makes a peer
 * with a picture, and sends its offer through the page's command; whatever the page posts gathers
 * in one list, on which all the checks wait. The root and the list of peers are shared by the file
 * and emptied after each test.
 */
import { createRef } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { afterEach, expect, it, vi } from 'vitest';
import { WebView } from '@/platform/screen/webView';
import type { WebViewHandle } from '@/platform/screen/webView.types';
import { readViewerMessage, viewerCommand, type ViewerMessage } from '../rules/relayMessages';
import { viewerPage } from './viewerPage';

const box = document.body.appendChild(document.createElement('div'));
const root = createRoot(box);
const peers: RTCPeerConnection[] = [];
afterEach(() => {
  flushSync(() => root.render(null));
  for (const peer of peers.splice(0)) peer.close();
});

/** A viewer that looks for black pictures forty times as often as it would. */
async function openViewer() {
  const told: ViewerMessage[] = [];
  const view = createRef<WebViewHandle>();
  // The text has to match what the page's settings are written as, or nothing is replaced. Six
  // checks then take 300 ms instead of 12 seconds.
  const html = viewerPage([]).replace('"blackCheckEveryMs":2000', '"blackCheckEveryMs":50');
  // Waits for the page to load, since its command function doesn't exist before that.
  await new Promise<void>((loaded) => {
    const hear = (text: string) => {
      const message = readViewerMessage(text);
      if (message) told.push(message);
    };
    const page = { html, base: 'https://velmora.example' };
    const style = { width: 320, height: 180 };
    flushSync(() => root.render(<WebView ref={view} page={page} onMessage={hear} onLoaded={loaded} style={style} />));
  });
  const answers = () => told.flatMap((message) => (message.op === 'answer' ? [message] : []));

  /** Sends a picture of this colour, and answers the description of the line that came about. */
  async function send(peer: RTCPeerConnection, sid: string) {
    // Counted before the offer goes out, so that an earlier answer isn't taken for the new one.
    const count = answers().length;
    await peer.setLocalDescription();
    // Candidates aren't sent one by one here, so the description has to hold them all before it
    // goes.
    await vi.waitFor(() => expect(peer.iceGatheringState).toBe('complete'), 5_000);
    const sdp = peer.localDescription?.sdp ?? '';
    view.current?.run(viewerCommand({ op: 'offer', sid, fid: 'f1', sdp }));
    await vi.waitFor(() => expect(answers().length).toBe(count + 1), 10_000);
    const answer = answers().at(-1);
    await peer.setRemoteDescription({ type: 'answer', sdp: answer?.sdp });
    // The ICE user name stays the same while a connection is only renegotiated, and a new
    // connection makes its own. That tells whether the page kept its line.
    return { ...answer, line: /a=ice-ufrag:(.*)/.exec(answer?.sdp ?? '')?.[1] };
  }
  return { told, view, send };
}

function show(colour: string) {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d');
  // A captured canvas gives new frames only when it is painted, so the same colour is painted over
  // and over.
  const timer = setInterval(() => {
    if (!context) return;
    context.fillStyle = colour;
    context.fillRect(0, 0, canvas.width, canvas.height);
  }, 30);
  const stream = canvas.captureStream();
  const peer = new RTCPeerConnection();
  peers.push(peer);
  for (const track of stream.getTracks()) {
    peer.addTrack(track, stream);
    track.addEventListener('ended', () => clearInterval(timer));
  }
  return peer;
}

it('answers on one line for as long as a relay lasts, and says once that it sees only black', async () => {
  const { told, send, view } = await openViewer();
  const bright = show('#fa0');
  const first = await send(bright, 'evening1');
  expect(first).toMatchObject({ sid: 'evening1', fid: 'f1' });
  expect((await send(bright, 'evening1')).line).toBe(first.line);
  await vi.waitFor(() => expect(told).toContainEqual({ sid: 'evening1', op: 'state', st: 'connected' }), 10_000);

  expect((await send(show('#000'), 'evening2')).line).not.toBe(first.line);
  const black = () => told.filter(({ op }) => op === 'black');
  await vi.waitFor(() => expect(black()).toEqual([{ sid: 'evening2', op: 'black' }]), 15_000);
  // It begins like a description and so gets as far as the connection, which refuses it; that is
  // the way to "fail".
  view.current?.run(viewerCommand({ op: 'offer', sid: 'evening3', fid: 'f1', sdp: 'v=0 nonsense' }));
  await vi.waitFor(() => expect(told.at(-1)).toEqual({ sid: 'evening3', op: 'fail' }), 10_000);
  expect(black()).toHaveLength(1);
});
