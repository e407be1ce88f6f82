/** Whether the id is one that the backend gives; for any other nothing is read, sent or followed. */
export const isRealRoom = (id: string | null | undefined): id is string =>
  /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(id ?? '');
