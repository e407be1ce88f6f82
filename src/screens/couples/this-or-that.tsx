export { ThisOrThatScreen as default } from '@/games/party/this-or-that/ThisOrThatScreen';
