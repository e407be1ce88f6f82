import { useAuth } from '@/account/AuthContext';
import { usePersonPhoto } from '@/backend/media/personPhotos';

/** The address of the user's own photo, or null. */
export const useMyPhoto = (): string | null => usePersonPhoto(useAuth().session?.user.id);
