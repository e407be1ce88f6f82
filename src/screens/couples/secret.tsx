export { SecretChatScreen as default } from '@/couples/secret/SecretChatScreen';
