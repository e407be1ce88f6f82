/**
 * A text without the marks that make it read in another order than it is written, by which a file or a link passes for
 * another one. Names in Hebrew and Arabic need U+200E and U+200F, which turn nothing around: they stay.
 */
export const inWrittenOrder = (text: string): string => text.replaceAll(/[\u202A-\u202E\u2066-\u2069]/g, '');
