/*
 * Both versions of `InputRoot` take the app they wrap through this.
 */
import type { ReactNode } from 'react';

export type InputRootProps = { children: ReactNode };
