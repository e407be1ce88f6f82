import { isSqlError } from '../database/database';
import { Refusal, type Answer } from '../http';

/** The service answers nearly every refusal with HTTP status 400 and puts the telling one into the body. */
export function refusal(statusCode: number, error: string, message: string): Answer {
  return { status: statusCode < 500 ? 400 : statusCode, body: { statusCode: String(statusCode), error, message } };
}

const refuse = (...of: Parameters<typeof refusal>) => new Refusal(refusal(...of));

export const noObject = () => refuse(404, 'not_found', 'Object not found');
export const noBucket = () => refuse(404, 'Bucket not found', 'Bucket not found');
const duplicate = () => refuse(409, 'Duplicate', 'The resource already exists');
export const tooLarge = () => refuse(413, 'Payload too large', 'The object exceeded the maximum allowed size');
export const wrongType = (type: string) => refuse(415, 'invalid_mime_type', `mime type ${type} is not supported`);
export const badKey = (name: string) => refuse(400, 'InvalidKey', `Invalid key: ${name}`);
export const badSignature = () => refuse(400, 'InvalidSignature', 'Invalid signature');
export const badRequest = (message: string) => refuse(400, 'Error', message);

/** What Postgres refused, in the service's words; anything else stays what it was. */
export function inServiceWords(error: unknown): unknown {
  if (!isSqlError(error)) return error;
  if (error.code === '42501') {
    const message = error.message.replace(/ for table "\w+"$/, '');
    return refuse(403, 'Unauthorized', message);
  }
  if (error.code === '23505') return duplicate();
  if (error.code === '23503') return noBucket();
  if (error.code.startsWith('22')) return badRequest(error.message); // a value that Postgres can't hold or read
  return error;
}
