import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import type { GameScope } from '@/backend/models/game';
import type { Json } from '@/backend/models/rows';
import { privateLine } from '@/backend/realtime/privateLine';
import { gameVoiceTopic, inboxTopic } from '@/backend/realtime/topics';
import { watchIce } from '@/calls/session/iceServers';
import { callAudio } from '@/platform/sound/callAudio';
import { uuid } from '@/platform/kept/random';
import { webrtc } from '@/platform/sound/webrtc';
import { createGameVoice, type VoicePhone } from './gameVoice';

const OPEN_WITHIN_MS = 10_000;

/** Settles with its release once this person hears the voice. It opens anew by itself when it fails later. */
function openInbox(gameId: string, me: string, hear: (message: unknown) => void): Promise<() => void> {
  return new Promise((resolve, reject) => {
    const fail = (why: string) => {
      clearTimeout(patience);
      line.close();
      reject(new Error(why));
    };
    const patience = setTimeout(() => fail('The voice did not open in time.'), OPEN_WITHIN_MS);
    const line = privateLine(inboxTopic(gameVoiceTopic(gameId), me), 'voice', hear, (status) => {
      if (status === 'joined') {
        clearTimeout(patience);
        queueMicrotask(() => resolve(line.close)); // another listener may have joined it before
      }
    });
  });
}

/** The voice of a game, or of a room when that is what the id names. */
export function visitGameVoice(scope: GameScope, gameId: string, me: string) {
  const where = { p_scope: scope, p_game: gameId };
  const phone: VoicePhone = {
    webrtc,
    audio: callAudio,
    iceServers: watchIce,
    openInbox: (hear) => openInbox(gameId, me, hear),
    seat: async () => (await ask(supabase.rpc('join_game_voice', where))) ?? [],
    leave: async () => void (await ask(supabase.rpc('leave_game_voice', where))),
    relay: async (to, signal) =>
      void (await ask(
        supabase.rpc('relay_game_voice', { ...where, p_to: to as string, p_payload: signal as unknown as Json }),
      )),
    newId: uuid,
  };
  return createGameVoice(me, phone);
}

/** Who is in the voice of a game; null when that can't be read. */
export async function voiceHeard(scope: GameScope, gameId: string): Promise<string[] | null> {
  try {
    return (await ask(supabase.rpc('game_voice_heard', { p_scope: scope, p_game: gameId }))) ?? [];
  } catch (error) {
    report(error, 'gameVoice.heard');
    return null;
  }
}
