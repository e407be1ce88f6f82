const PATIENCE_MS = 20_000;
/** What a slow network carries, in bytes a millisecond. A file gets the time that it needs there. */
const SLOW = 20;

/**
 * `fetch` for the client. A phone that changes networks can leave a request without an answer for ever; this ends it.
 * The whole answer must be there in time: large files are loaded by their signed addresses, not through the client.
 */
export const fetchInTime: typeof fetch = (input, init) => {
  const bytes = ArrayBuffer.isView(init?.body) ? init.body.byteLength : 0;
  const patience = AbortSignal.timeout(PATIENCE_MS + Math.ceil(bytes / SLOW));
  return fetch(input, { ...init, signal: init?.signal ? AbortSignal.any([init.signal, patience]) : patience });
};
