/** Finds the video of a web page, follows it and commands it. */
export const PAGE_SCRIPT = 'true;';
