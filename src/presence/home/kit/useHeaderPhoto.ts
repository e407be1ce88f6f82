import { useEffect } from 'react';
import { headerPhotoExists, pruneHeaderPhotos } from '@/design/theme/headerPhotoFiles';
import { useTheme } from '@/design/theme/ThemeContext';

export type HeaderPhoto = { uri: string; onError: () => void };

/** The photo that the user chose for the top of the home tab, or none. One that is gone or broken is forgotten. */
export function useHeaderPhoto(): HeaderPhoto | null {
  const { headerPhoto: uri, setHeaderPhoto } = useTheme();
  const onError = () => setHeaderPhoto(null);
  useEffect(() => {
    if (uri === null) return;
    let isShown = true;
    void headerPhotoExists(uri).then((exists) => !exists && isShown && onError());
    void pruneHeaderPhotos(uri);
    return () => {
      isShown = false;
    };
  }, [uri]);
  return uri === null ? null : { uri, onError };
}
