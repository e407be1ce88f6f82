import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import type { Row } from '@/backend/models/rows';

type Report = {
  reason: Row<'reports'>['reason'];
  note?: string | null;
  messageId?: string | null;
  memberId?: string | null;
  constellationId?: string | null;
  sparkId?: string | null;
};

/** Reports a person, or something that they wrote or showed, to those who run the service. */
export async function reportSomething(report: Report): Promise<void> {
  const row = {
    reporter_id: await myUserId(),
    reason: report.reason,
    note: report.note ?? null,
    message_id: report.messageId ?? null,
    subject_member: report.memberId ?? null,
    constellation_id: report.constellationId ?? null,
    ...(report.sparkId && { spark_id: report.sparkId }), // older backends lack the column
  };
  await ask(supabase.from('reports').insert(row));
}
