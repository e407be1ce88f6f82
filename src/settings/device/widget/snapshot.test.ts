/*
 * Pins the snapshot down to its key order and wording, then checks a feeling that has run out and
 * the user's own fields. The fakes place their times around one shared NOW, which is also passed
 * as `now`, so each expected time is NOW plus or minus some minutes and does not depend on when
 * the tests run.
 */
import { expect, it } from 'vitest';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { ago, ahead, entry, NOW } from '@/rooms/ledger/presence.fake';
import { buildSnapshot } from './snapshot';

const MINUTE = 60_000;
/**
 * The given fields come last and win, so a test names only what it is about. What it leaves out
 * stays as in the fake entry, such as a capture five minutes before NOW.
 */
const member = (fields: Partial<LedgerEntry>): LedgerEntry => ({ ...entry(), userId: null, shares: null, ...fields });
const snapshotOf = (...entries: LedgerEntry[]) =>
  buildSnapshot({ constellation: 'Family', entries, goal: null, next: null, accent: null, now: NOW });

// Five entries give three lines: Ada is the user and goes into the self fields, and of the four
// others the last falls to the limit of three. The blank name gets "?" as its initial but is
// itself kept as it is. The pause wins over the glow given with it, so both `glow` and `expiresAt`
// are null there. Its 535 minutes are 8 hours 55 minutes, so an end at 6:00 puts NOW at 21:05.
it('writes the format that the widget reads, word for word', () => {
  const snapshot = buildSnapshot({
    constellation: 'Kitchen table',
    entries: [
      member({ displayName: 'Ada', isSelf: true, glow: 'steady', expiresAt: ahead(60) }),
      member({
        displayName: ' élise',
        glow: 'buzzing',
        activity: 'working',
        placeLabel: 'Harbour',
        expiresAt: ahead(115),
      }),
      member({ displayName: '  ', glow: 'low', activity: 'gym', darkUntil: ahead(535), expiresAt: ahead(60) }),
      member({ displayName: 'Sam', capturedAt: null }),
      member({ displayName: 'One too many' }),
    ],
    goal: { title: 'A tent', detail: '7 of 30 days', pct: 23 },
    next: { title: 'Soup', at: NOW + 60 * MINUTE, detail: 'Today at 22:05' },
    accent: { light: '#632F62', dark: '#E2AEDF' },
    now: NOW,
  });
  // Both sides are split at each line break and the indentation after it, so the layout of the
  // literal does not count but the order of keys does. `JSON.stringify` drops a key that is
  // undefined, so a forgotten field shows up here as a missing line.
  expect(JSON.stringify(snapshot, null, 1).split(/\n\s*/)).toEqual(
    `{
      "v": 1,
      "writtenAt": ${NOW},
      "staleAfterMs": 7200000,
      "constellation": "Kitchen table",
      "lines": [
      {
      "initial": "É",
      "name": " élise",
      "word": "excited",
      "now": "Working, Harbour",
      "past": "Was working, Harbour",
      "glow": "excited",
      "at": ${NOW - 5 * MINUTE},
      "dark": false,
      "darkUntil": null,
      "expiresAt": ${NOW + 115 * MINUTE},
      "fadedWord": "Harbour",
      "fadedNow": "In Harbour",
      "fadedPast": "Was in Harbour"
      },
      {
      "initial": "?",
      "name": "  ",
      "word": "Paused until 6:00",
      "now": "Paused until 6:00",
      "past": "Paused until 6:00",
      "glow": null,
      "at": ${NOW - 5 * MINUTE},
      "dark": true,
      "darkUntil": ${NOW + 535 * MINUTE},
      "expiresAt": null,
      "fadedWord": "Paused until 6:00",
      "fadedNow": "Paused until 6:00",
      "fadedPast": "Paused until 6:00"
      },
      {
      "initial": "S",
      "name": "Sam",
      "word": "No updates yet",
      "now": "No update yet",
      "past": "No update yet",
      "glow": null,
      "at": null,
      "dark": false,
      "darkUntil": null,
      "expiresAt": null,
      "fadedWord": "No updates yet",
      "fadedNow": "No update yet",
      "fadedPast": "No update yet"
      }
      ],
      "selfLit": true,
      "selfExpiresAt": ${NOW + 60 * MINUTE},
      "selfDarkUntil": null,
      "goal": {
      "title": "A tent",
      "detail": "7 of 30 days",
      "pct": 23
      },
      "next": {
      "title": "Soup",
      "at": ${NOW + 60 * MINUTE},
      "detail": "Today at 22:05"
      },
      "accent": {
      "light": "#632F62",
      "dark": "#E2AEDF"
      }
      }`.split(/\n\s*/),
  );
});

// `ago(0)` puts the end exactly at NOW, and a feeling that ends at that moment already counts as
// over. The activity goes with it, and as the entry has no place either, the word falls back to
// "No feeling set".
it('says nothing more of a feeling that had ended when the circle was read', () => {
  const ended = member({ glow: 'wired', activity: 'eating', expiresAt: ago(0) });
  expect(snapshotOf(ended).lines[0]).toMatchObject({
    glow: null,
    expiresAt: null,
    word: 'No feeling set',
    now: 'Not sharing their place here',
  });
  // The same entry as the user's own makes no line, and since its glow was taken away first, there
  // is no end to give.
  expect(snapshotOf({ ...ended, isSelf: true })).toMatchObject({ lines: [], selfLit: false, selfExpiresAt: null });
});

it('knows of the user’s own pause, and nothing when they are not in the circle’s ledger', () => {
  // The pause has 30 minutes left and outranks the glow, so the user is not lit although a feeling
  // is set.
  const paused = member({ isSelf: true, glow: 'wired', darkUntil: ahead(30) });
  expect(snapshotOf(paused)).toMatchObject({ selfLit: false, selfDarkUntil: NOW + 30 * MINUTE });
  // Without an own entry the fields are false and null, not undefined, so their keys stay in the
  // JSON.
  expect(snapshotOf()).toMatchObject({ selfLit: false, selfExpiresAt: null, selfDarkUntil: null });
});
