/** Tells of a button whether it is the chosen one, or on. A phone calls that selected, a browser pressed. */
export function selected(isSelected: boolean) {
  return { accessibilityState: { selected: isSelected }, 'aria-pressed': isSelected };
}
