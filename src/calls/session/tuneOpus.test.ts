/*
 * Runs tuneOpus over small session descriptions. Each row gives the opus settings before and
 * after, and as whole texts are compared, no other line may change.
 */
import { expect, it } from 'vitest';
import { tuneOpus } from './tuneOpus';

/**
 * The empty last item closes the text with a line break. Payload 63 is there as a neighbour whose
 * lines must stay as they are.
 */
const sdp = (...settings: string[]) =>
  ['m=audio 9 UDP/TLS/RTP/SAVPF 63 111', 'a=rtpmap:111 opus/48000/2', ...settings, 'a=rtpmap:63 red/48000/2', ''].join(
    '\r\n',
  );
const others = 'a=fmtp:63 111/111';

it.each<[string, string[], string[]]>([
  ['has no settings', [], ['a=fmtp:111 useinbandfec=1']],
  ['has it off', ['a=fmtp:111 minptime=10;useinbandfec=0'], ['a=fmtp:111 minptime=10;useinbandfec=1']],
  ['has it off in front', ['a=fmtp:111 useinbandfec=0;stereo=1'], ['a=fmtp:111 stereo=1;useinbandfec=1']],
  ['has it on', ['a=fmtp:111 useinbandfec=1;stereo=1'], ['a=fmtp:111 useinbandfec=1;stereo=1']],
  ['has others', [others, 'a=fmtp:111 minptime=10'], [others, 'a=fmtp:111 minptime=10;useinbandfec=1']],
])('asks for speech that survives lost packets where opus %s', (_case, before, after) => {
  expect(tuneOpus(sdp(...before))).toBe(sdp(...after));
});

it('keeps the line breaks, and what has no opus', () => {
  // The added line takes over the bare \n of the opus line, and OPUS in capitals is found too.
  expect(tuneOpus('a=rtpmap:96 OPUS/48000/2\nb=x\n')).toBe('a=rtpmap:96 OPUS/48000/2\na=fmtp:96 useinbandfec=1\nb=x\n');
  expect(tuneOpus('a=rtpmap:0 PCMU/8000')).toBe('a=rtpmap:0 PCMU/8000');
});
