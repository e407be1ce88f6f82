/** Hands a file to the browser's own download, which puts it where the user keeps such files. */
export function offerDownload(blob: Blob, name: string): void {
  const address = URL.createObjectURL(blob);
  const link = Object.assign(document.createElement('a'), { href: address, download: name });
  link.click();
  setTimeout(() => URL.revokeObjectURL(address), 60_000); // the download reads it after the click
}

/** The last part of an address. */
export const nameOf = (address: string) => address.slice(address.lastIndexOf('/') + 1);
