/*
 * Moves files between the network and the browser's file store. A download arrives whole as a Blob
 * and is stored only after a good status.
 */
import { blobAt, putBlob } from '../browser/fileStore';
import { request } from '../browser/request';
import type { Download, Upload } from './transfers.types';

export const download: Download = async (url, file, options) => {
  const answer = await request('GET', url, { ...options, responseType: 'blob' });
  if (answer.status >= 200 && answer.status < 300) await putBlob(file, answer.response);
  return answer.status;
};

export const upload: Upload = async (url, file, { method, ...options }) => {
  // The file is looked up first, so a missing one rejects before anything is sent.
  const answer = await request(method, url, { ...options, body: await blobAt(file) });
  return { status: answer.status, body: answer.responseText };
};
