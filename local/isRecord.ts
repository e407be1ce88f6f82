/** Whether something from outside, such as the JSON of a request, is an object whose keys can be asked for. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
