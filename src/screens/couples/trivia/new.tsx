export { NewTriviaScreen as default } from '@/games/party/trivia/NewTriviaScreen';
