/** The start of a text. Half an emoji at its end goes too: the backend refuses a text that holds one. */
export const cutText = (text: string, most: number): string => text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');
