export { TriviaScreen as default } from '@/games/party/trivia/TriviaScreen';
