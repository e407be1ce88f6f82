import type { InputRootProps } from './inputRoot.types';

/** A page hears gestures and keys by itself. */
export function InputRoot({ children }: InputRootProps) {
  return children;
}
