/** Names that mean something only within a network. */
const INSIDE = /(^|\.)(localhost|local|internal|intranet|lan|home|corp|private|home\.arpa)$/;

/** Ranges of IPv4 that aren't the open internet, each with the bits that count. */
const CLOSED: [start: string, bits: number][] = [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.0.2.0', 24],
  ['192.88.99.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['198.51.100.0', 24],
  ['203.0.113.0', 24],
  ['224.0.0.0', 3],
];

const IPV4 = /^\d+\.\d+\.\d+\.\d+$/;

const numberOf = (address: string) => address.split('.').reduce((sum, part) => sum * 256 + Number(part), 0);

/** Whether an IP address is one that everybody can reach. */
export function isPublic(address: string): boolean {
  if (IPV4.test(address)) {
    const number = numberOf(address);
    return CLOSED.every(
      ([start, bits]) => Math.floor(number / 2 ** (32 - bits)) !== numberOf(start) / 2 ** (32 - bits),
    );
  }
  const [first = '', second = ''] = address.toLowerCase().split(':');
  const [head, next] = [Number.parseInt(first, 16), Number.parseInt(second || '0', 16)];
  if (!(head >= 0x2000 && head <= 0x3fff)) return false; // also those that hold an address of IPv4
  if (head === 0x2002) return false; // these do too
  return !(head === 0x2001 && (next < 0x200 || next === 0xdb8));
}

export type LookUp = (name: string, type: 'A' | 'AAAA') => Promise<string[]>;

/**
 * Whether an address may be opened on behalf of somebody who typed it: it must not lead into the server's own network. A
 * name may lead elsewhere by the time it is opened. Then the server there has no certificate for it, and isn't asked.
 */
export async function mayOpen(url: URL, lookUp: LookUp): Promise<boolean> {
  if (url.protocol !== 'https:' || url.port !== '' || url.username !== '' || url.password !== '') return false;
  const host = url.hostname.toLowerCase().replace(/\.$/, '');
  if (host.startsWith('[')) return isPublic(host.slice(1, -1));
  if (IPV4.test(host)) return isPublic(host);
  if (!host.includes('.') || INSIDE.test(host)) return false;
  const found = await Promise.all([lookUp(host, 'A').catch(() => []), lookUp(host, 'AAAA').catch(() => [])]);
  const addresses = found.flat();
  return addresses.length > 0 && addresses.every(isPublic);
}
