import type { InputRootProps } from './inputRoot.types';

/** A page hears all of it by itself. */
export function InputRoot({ children }: InputRootProps) {
  return children;
}
