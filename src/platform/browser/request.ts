import { whileMoving } from '../files/moving';

type RequestOptions = {
  headers?: Record<string, string>;
  body?: Blob;
  responseType?: XMLHttpRequestResponseType;
  /** The fraction sent when there is a body, else the fraction received. */
  onProgress?: (fraction: number) => void;
  signal?: AbortSignal;
};

/** One HTTP request with progress, because `fetch` can't tell how much of a body it has sent. */
export function request(method: string, url: string, options: RequestOptions = {}): Promise<XMLHttpRequest> {
  const { headers = {}, body, responseType = 'text', onProgress, signal } = options;
  const send = (stalled: AbortSignal, moved: () => void) =>
    new Promise<XMLHttpRequest>((resolve, reject) => {
      signal?.throwIfAborted();
      const xhr = new XMLHttpRequest();
      xhr.open(method, url);
      xhr.responseType = responseType;
      for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value);
      (body ? xhr.upload : xhr).addEventListener('progress', ({ lengthComputable, loaded, total }) => {
        moved();
        if (lengthComputable && total > 0) onProgress?.(loaded / total);
      });
      xhr.addEventListener('load', () => resolve(xhr));
      xhr.addEventListener('error', () => reject(new TypeError('Network request failed')));
      xhr.addEventListener('abort', () => reject(new DOMException('The request was stopped.', 'AbortError')));
      for (const stop of [signal, stalled]) stop?.addEventListener('abort', () => xhr.abort());
      xhr.send(body);
    });
  return whileMoving(send);
}
