/**
 * A file's address as the phone's libraries take it. Addresses are put together from names as people wrote them, and
 * the libraries would cut "Bill #3.pdf" off before its number and refuse "photo[1].jpg" altogether.
 */
export const fileAddress = (address: string) =>
  address.startsWith('file:') ? address.replace(/%(?![\da-f]{2})|[#?[\]|^]/gi, encodeURIComponent) : address;
