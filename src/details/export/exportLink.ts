/*
 * Holds the label and the route of the chat export, with the id encoded as one path segment.
 */
import type { Href } from 'expo-router';

export const EXPORT_CHAT_LABEL = 'Export chat';

export const exportChatHref = (chatId: string): Href => `/export/${encodeURIComponent(chatId)}`;
