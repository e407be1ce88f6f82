import { useAuth } from './AuthContext';

/** What stands in the place of the user's own photo: their name, of which that place shows the first letter. */
export const useMyLetter = (): string => useAuth().profile?.display_name.trim() || '?';
