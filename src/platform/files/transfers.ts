/*
 * Moves files over the network with expo-file-system. Each transfer runs in whileMoving, and its
 * reports of progress put off the moment at which it would be stopped. Failures are put into the
 * app's terms: a refused download becomes its status, a broken upload one fixed message.
 */
import { File } from 'expo-file-system';
import { fileAddress } from './fileAddress';
import { whileMoving } from './moving';
import type { Download, Upload } from './transfers.types';

export const download: Download = async (url, file, { headers, onProgress } = {}) => {
  const target = new File(fileAddress(file));
  try {
    await whileMoving((signal, moved) =>
      File.createDownloadTask(url, target, {
        headers,
        signal,
        onProgress({ bytesWritten, totalBytes }) {
          // Comes before the look at the total, because a transfer of unknown size is moving too.
          moved();
          if (totalBytes > 0) onProgress?.(Math.min(1, bytesWritten / totalBytes));
        },
      }).downloadAsync(),
    );
    // Any download that completes is told as 200, whatever its exact status was.
    return 200;
  } catch (error) {
    // A part may have been written before the failure, and only a whole download may stay.
    if (target.exists) target.delete();
    // A refusal is told only in the message.
    const status = /\bHTTP (\d{3})\b/.exec(String(error))?.[1];
    if (status) return Number(status);
    throw error;
  }
};

export const upload: Upload = async (url, address, { method, headers, onProgress }) => {
  const file = new File(fileAddress(address));
  try {
    const { status, body } = await whileMoving((signal, moved) =>
      file.upload(url, {
        httpMethod: method,
        headers,
        signal,
        onProgress({ bytesSent, totalBytes }) {
          moved();
          if (totalBytes > 0) onProgress?.(Math.min(1, bytesSent / totalBytes));
        },
      }),
    );
    return { status, body };
  } catch (error) {
    // Phones have many words for a lost connection. These are the ones that the app looks for.
    throw file.exists ? new Error('Network request failed', { cause: error }) : error;
  }
};
