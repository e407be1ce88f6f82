export { redirectSystemPath } from '@/shell/openingLink';
