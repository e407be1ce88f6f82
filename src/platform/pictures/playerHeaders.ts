/** Whether a player asks for a video with headers, piece by piece. */
export const playersSendHeaders: boolean = true;
