import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { looseNumber } from '@/backend/models/fields';
import type { Database } from '@/backend/models/rows';
import { type CaptionPoint, type Spark, sparkOf } from './spark';
import { isTaken, lacksProcedure } from '@/backend/data/missing';

/** The moments that the user may see, newest first. */
export async function listSparks(): Promise<Spark[]> {
  return (await ask(supabase.from('sparks').select('*').order('created_at', { ascending: false }))).map(sparkOf);
}

/** The ids of those that the user has looked at. */
export async function listSeenSparks(): Promise<Set<string>> {
  return new Set((await ask(supabase.from('spark_views').select('spark_id'))).map((row) => row.spark_id));
}

export async function markSparkSeen(sparkId: string): Promise<void> {
  await ask(supabase.rpc('mark_spark_seen', { p_spark: sparkId }));
}

/** How many of those it was shown to have looked at the user's own moment; null when it isn't theirs, or is over. */
export async function momentSeenCount(sparkId: string): Promise<{ seen: number; total: number } | null> {
  const [row] = await ask(supabase.rpc('moment_seen_count', { p_spark: sparkId }));
  return row ? { seen: looseNumber(row.seen) ?? 0, total: looseNumber(row.total) ?? 0 } : null;
}

/** A moment's look, as far as it has one. */
type Look = Pick<Spark, 'font' | 'ground'>;

/**
 * Shows a few words to some of a room's members, named by their memberships. Answers the moment's id. Posted again with
 * the same one, after an answer that was lost, it is still one moment.
 */
export async function postSpark(
  roomId: string,
  body: string,
  recipients: readonly string[],
  look?: Look | null,
  id?: string,
): Promise<string> {
  const words = { p_constellation: roomId, p_body: body, p_recipients: [...recipients], p_id: id };
  const posted = await ask(supabase.rpc('post_spark', words));
  await style(posted, look);
  return posted;
}

/** A photo or a video whose file is uploaded already. */
export type NewMoment = {
  id: string;
  constellationId: string;
  kind: 'photo' | 'video';
  caption: string | null;
  mediaPath: string;
  durationMs: number | null;
  recipients: readonly string[];
  captionAt?: CaptionPoint | null;
  look?: Look | null;
};

/** Answers the moment's id. Posted again, after an answer that was lost, it is still one moment. */
export async function postMoment(moment: NewMoment): Promise<string> {
  const id = await post(moment).catch((error: unknown) => {
    if (!isTaken(error)) throw error;
    return moment.id;
  });
  await style(id, moment.look && { font: moment.look.font, ground: null });
  return id;
}

type PostArgs = Database['public']['Functions']['post_moment']['Args'];

async function post({ captionAt, ...moment }: NewMoment): Promise<string> {
  const args = {
    p_id: moment.id,
    p_constellation: moment.constellationId,
    p_kind: moment.kind,
    p_caption: moment.caption,
    p_media_path: moment.mediaPath,
    p_duration_ms: moment.durationMs,
    p_recipients: [...moment.recipients],
  } as PostArgs; // which doesn't know that caption and length can be null
  if (captionAt && moment.caption?.trim()) {
    try {
      return await ask(supabase.rpc('share_moment', { ...args, p_caption_x: captionAt.x, p_caption_y: captionAt.y }));
    } catch (error) {
      if (!lacksProcedure(error)) throw error; // an older backend doesn't keep where the caption stands
    }
  }
  return ask(supabase.rpc('post_moment', args));
}

type StyleArgs = Database['public']['Functions']['style_moment']['Args'];

/** A moment that could not get its look stays without. */
async function style(id: string, look: Look | null | undefined): Promise<void> {
  if (!look?.font && !look?.ground) return;
  try {
    await ask(supabase.rpc('style_moment', { p_id: id, p_font: look.font, p_ground: look.ground } as StyleArgs));
  } catch (error) {
    report(error, 'moment.style');
  }
}
