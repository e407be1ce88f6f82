/** Asks for speech that survives lost packets: each repeats a little of the one before. */
export function tuneOpus(sdp: string): string {
  const [codec, payload] = /^a=rtpmap:(\d+) opus\/48000.*(?:\r?\n|$)/im.exec(sdp) ?? [];
  if (codec === undefined) return sdp;
  const [line, head, found] = new RegExp(`^(a=fmtp:${payload} )(.*?)\\r?$`, 'm').exec(sdp) ?? [];
  if (line === undefined) {
    const lineBreak = /\r?\n$/.exec(codec)?.[0] ?? '\r\n';
    // An opus line at the very end of the text may lack a break. It gets one first, or the
    // settings would run on in the same line.
    const whole = codec.endsWith('\n') ? codec : codec + lineBreak;
    return sdp.replace(codec, () => `${whole}a=fmtp:${payload} useinbandfec=1${lineBreak}`);
  }
  const settings = (found ?? '').trimEnd();
  if (/(^|;)\s*useinbandfec=1/.test(settings)) return sdp;
  // From useinbandfec=0;stereo=1 this leaves ;stereo=1, and then stereo=1 without the loose
  // semicolon.
  const others = settings.replace(/(^|;)\s*useinbandfec=\d/, '').replace(/^;/, '');
  return sdp.replace(`${head}${found}`, () => `${head}${others && `${others};`}useinbandfec=1`);
}
