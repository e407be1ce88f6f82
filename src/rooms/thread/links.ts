import { inWrittenOrder } from '@/writtenOrder';

/** The web links in a text, each once, in the order in which they appear. */
export function parseLinks(text: string): string[] {
  const runs = inWrittenOrder(text).match(/\b(?:https?:\/\/|www\.)[^\s<>"]*/gi) ?? [];
  const links = runs.map(withoutSentenceEnd).map((run) => (/^www\./i.test(run) ? `https://${run}` : run));
  return [...new Set(links.filter((link) => /^https?:\/\/[^/?#.]+\.[^/?#.]+/i.test(link)))];
}

/** A full stop behind a link belongs to the sentence, and so does a bracket that was opened before it. */
function withoutSentenceEnd(run: string): string {
  let unopened = run.split(')').length - run.split('(').length;
  let end = run.length;
  for (; end > 0; end--) {
    const last = run.charAt(end - 1);
    if (last === ')' && unopened > 0) unopened--;
    else if (!".,;:!?'*".includes(last)) break;
  }
  return run.slice(0, end);
}

/** The host that a link leads to, as people say it. */
export function linkHost(link: string): string {
  const [, host = link] = /^https?:\/\/([^/?#]*)/i.exec(link) ?? [];
  return host.toLowerCase().replace(/^www\./, '');
}
