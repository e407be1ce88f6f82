import type { Message } from '@/backend/models/message';
import type { CachedReaction } from './messageCache.types';

export async function readCachedThread(_owner: string, _roomId: string): Promise<Message[]> {
  return [];
}
export async function replaceCachedThread(_owner: string, _roomId: string, _messages: readonly Message[]) {}
export async function upsertCachedMessages(_owner: string, _roomId: string, _messages: readonly Message[]) {}
export async function dropCachedSender(_owner: string, _senderUserId: string) {}
export async function keepOnlyRooms(_owner: string, _roomIds: readonly string[]) {}
export async function readCachedReactions(_owner: string, _roomId: string): Promise<CachedReaction[]> {
  return [];
}
export async function saveCachedReactions(
  _owner: string,
  _roomId: string,
  _messageIds: readonly string[],
  _reactions: readonly CachedReaction[],
) {}
export async function readCachedList(_owner: string, _name: string): Promise<unknown> {
  return null;
}
export async function saveCachedList(_owner: string, _name: string, _value: unknown) {}
export async function wipeLocalCache() {}
