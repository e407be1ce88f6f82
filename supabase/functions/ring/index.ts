import { pushService } from '../_shared/pushService.ts';
import { sendPushes } from '../_shared/sendPushes.ts';
import { afterwards, ask, asCaller, asService, serveJson, text } from '../_shared/serve.ts';

type Woken = { batch: string; queued: number };

/** Wakes the phones of others, as far as the caller may. Without a push service the pushes stay in the outbox. */
serveJson(async (call) => {
  const { batch, queued } = await ask<Woken>(asCaller(call), 'wake', { p_body: call.body });
  const send = pushService();
  if (!send) return { sent: queued };
  const sent = queued > 0 ? await sendPushes(asService(), send, batch) : 0;
  afterwards(sendPushes(asService(), send, null)); // what quiet hours or a failure held back goes along
  // Only a call and an evening of watching ask whether a phone was reached. For all else it would tell too much.
  return { sent: ['call', 'watch'].includes(text(call.body.kind)) ? Math.min(sent, 1) : 1 };
});
