import { sitePage } from '@/account/site';

/** The page that leads whoever opens it into the app, to ask to join. */
export const inviteLink = (code: string): string => sitePage(`/j/${code}`);
