/**
 * What an image can be given to show a file of the app: the address itself on the phone, one of the page's own in a
 * browser, which is null until it is ready. Any other address comes back as it is. The players take files directly.
 */
export type UseFileSource = (address: string | null) => string | null;
