/*
 * Moves a file between a web address and local storage. A download that the server refuses answers
 * with its HTTP status, while a failure without one is thrown.
 */
import { File } from 'expo-file-system';
import { fileAddress } from './fileAddress';
import type { Download, Upload } from './transfers.types';

export const download: Download = async (url, file, { headers, onProgress } = {}) => {
  const target = new File(fileAddress(file));
  try {
    await File.createDownloadTask(url, target, {
      headers,
      onProgress: ({ bytesWritten, totalBytes }) => {
        // Without a known total there is no fraction to tell; 50 of 200 bytes gives 0.25.
        if (totalBytes > 0) onProgress?.(Math.min(1, bytesWritten / totalBytes));
      },
    }).downloadAsync();
    return 200;
  } catch (error) {
    // A failed download leaves nothing at the target that could pass for a whole file.
    if (target.exists) target.delete();
    // A refusal is told only in the message.
    const status = /\bHTTP (\d{3})\b/.exec(String(error))?.[1];
    // "HTTP 404" in the message answers 404.
    if (status) return Number(status);
    throw error;
  }
};

export const upload: Upload = async (url, file, { method, headers, onProgress }) => {
  const { status, body } = await new File(fileAddress(file)).upload(url, {
    httpMethod: method,
    headers,
    onProgress: ({ bytesSent, totalBytes }) => {
      // Held at 1, should more bytes be counted than the total.
      if (totalBytes > 0) onProgress?.(Math.min(1, bytesSent / totalBytes));
    },
  });
  return { status, body };
};
