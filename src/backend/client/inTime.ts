/** A phone that changes networks can leave a request without an answer for ever. This fails instead. */
export function inTime<T>(work: PromiseLike<T>, ms: number): Promise<T> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('Timed out')), ms);
    const settled = () => clearTimeout(timer);
    void Promise.resolve(work).then(resolve, reject).finally(settled);
  });
}
