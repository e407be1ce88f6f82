/*
 * Accepts broadcasts over plain HTTP and passes them to the same delivery that serves messages
 * announced by the database. The address decides how the body is read: as a JSON list of messages,
 * or as the payload of a single one. Both forms end up as one list, which is worked through in
 * order. A 202 therefore means that the call was understood, not that each message went out.
 */
import { Refusal, type Answer, type Call } from '../http';
import type { Broadcasts } from './broadcasts';
import { asObject, BrokenFrame } from './frames';

type Sent = { topic: string; event: string; payload: unknown; private: boolean };

/** Broadcasts of clients that have not joined: several at once, or one with the channel and the event in the address. */
export async function relayFromHttp(call: Call, broadcasts: Broadcasts): Promise<Answer> {
  // For example, `api/broadcast/room/events/ping` sends the event `ping` to the topic `room`; a
  // sixth segment gives 404.
  const [api, broadcast, topic, events, event, ...more] = call.path;
  if (api !== 'api' || broadcast !== 'broadcast' || more.length > 0)
    return { status: 404, body: { message: 'Not Found' } };
  if (call.method !== 'POST') return { status: 405, body: { message: 'Method Not Allowed' } };
  let messages: Sent[];
  if (topic === undefined) messages = readMessages(await call.json());
  else if (events !== 'events' || event === undefined) return { status: 404, body: { message: 'Not Found' } };
  else {
    const isBinary = call.headers['content-type']?.startsWith('application/octet-stream');
    const payload = isBinary ? await call.bytes() : await call.json();
    messages = [{ topic, event, payload, private: call.query.get('private') === 'true' }];
  }
  // Messages go out one at a time, so those ahead of one that `deliver` rejects have already been
  // sent when the 422 is answered.
  for (const { topic: name, event: called, payload, private: isPrivate } of messages) {
    // What the policies refuse is dropped without a word, as on a hosted project.
    if (isPrivate && !(await broadcasts.rights(call.caller, name)).maySend) continue;
    try {
      broadcasts.deliver(name, isPrivate, called, payload);
    } catch (error) {
      // Only a broken frame is blamed on the caller; other errors pass through unchanged.
      if (error instanceof BrokenFrame) throw refuse(error.message);
      throw error;
    }
  }
  return { status: 202 };
}

/**
 * The whole list is checked before anything is sent, so one blank topic refuses all of it. Here
 * `private` counts only as the boolean true, while the address form compares the text.
 */
function readMessages(body: unknown): Sent[] {
  const { messages } = asObject(body);
  if (!Array.isArray(messages) || messages.length === 0) throw refuse("messages can't be blank");
  return messages.map(asObject).map(({ topic, event, payload, private: isPrivate }) => {
    if (typeof topic !== 'string' || topic === '') throw refuse("topic can't be blank");
    if (typeof event !== 'string' || event === '') throw refuse("event can't be blank");
    return { topic, event, payload, private: isPrivate === true };
  });
}

const refuse = (error: string) => new Refusal({ status: 422, body: { error } });
