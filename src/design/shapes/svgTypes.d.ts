import type { ReactNode } from 'react';

// What the drawing library takes and its types leave out.

declare module 'react-native-svg/lib/typescript/web/types' {
  interface BaseProps {
    children?: ReactNode;
  }
}

declare module 'react-native-svg/lib/typescript/elements/Image' {
  interface ImageProps {
    /** Only in a browser. A phone draws nothing for a picture that doesn't load. */
    onError?(): void;
  }
}
