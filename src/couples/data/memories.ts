import { ask, BackendError } from '@/backend/client/ask';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { isTaken } from '@/backend/data/missing';
import { removeFiles } from '@/backend/media/storedFiles';
import type { Row } from '@/backend/models/rows';
import type { DayKey } from '@/dayKey';
import { uploadMemoryPhoto } from '@/moments/momentFiles';

export type CoupleMemoryKind = Row<'couple_memories'>['kind'];

/** Something that a couple keeps, with the day on which it happened. */
export type CoupleMemory = {
  id: string;
  author: string;
  kind: CoupleMemoryKind;
  title: string;
  body: string | null;
  /** The photo, in the bucket "media". */
  mediaPath: string | null;
  happenedOn: DayKey;
};

type MemoryDraft = {
  /** The same at every try, so that a lost reply doesn't keep it twice. */
  id: string;
  kind: CoupleMemoryKind;
  title: string;
  body?: string | null;
  photoUri?: string | null;
  happenedOn: DayKey;
};

/** The room's memories, those of the latest days first. */
export async function readMemories(roomId: string): Promise<CoupleMemory[]> {
  const memories = supabase
    .from('couple_memories')
    .select('id, author, kind, title, body, media_path, happened_on')
    .eq('constellation_id', roomId)
    .order('happened_on', { ascending: false })
    .limit(500);
  return (await ask(memories)).map(({ media_path, happened_on, ...memory }) => ({
    ...memory,
    mediaPath: media_path,
    happenedOn: happened_on,
  }));
}

export async function keepMemory(roomId: string, author: string, draft: MemoryDraft): Promise<void> {
  const { id, kind, title, body, photoUri, happenedOn } = draft;
  const mediaPath = photoUri ? await uploadMemoryPhoto(roomId, photoUri) : null;
  const memory = {
    id,
    constellation_id: roomId,
    author,
    kind,
    title,
    body: body || null,
    media_path: mediaPath,
    happened_on: happenedOn,
  };
  try {
    await ask(supabase.from('couple_memories').insert(memory));
  } catch (error) {
    // without an answer the memory may be there, and needs its photo; otherwise the upkeep takes it
    const isRefused = !(error instanceof BackendError) || error.status !== 0;
    if (mediaPath && isRefused) await removeFiles('media', [mediaPath]).catch(() => {});
    if (!isTaken(error)) throw error; // an earlier try has stored it, with its own photo
  }
}

/** The memory is gone once its row is. A photo that stays behind is left to the upkeep. */
export async function forgetMemory({ id, mediaPath }: Pick<CoupleMemory, 'id' | 'mediaPath'>): Promise<void> {
  await ask(supabase.from('couple_memories').delete().eq('id', id));
  if (mediaPath) await removeFiles('media', [mediaPath]).catch(reported('couples.memory.file'));
}
