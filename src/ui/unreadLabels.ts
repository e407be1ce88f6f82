/*
 * Words counts for speech. Each label goes through spoken, which turns 2.7 into 2 and -3 into 0
 * before counted sees it.
 */
import { counted } from '@/counted';

/** How counts are spoken. */
export const unreadLabel = (count: number) => spoken(count, 'unread message');

export const newLabel = (count: number) => spoken(count, 'new message');

export const chatsLabel = (count: number) => spoken(count, 'chat with unread messages', 'chats with unread messages');

const spoken = (count: number, one: string, many?: string) => counted(Math.max(0, Math.floor(count)), one, many);
