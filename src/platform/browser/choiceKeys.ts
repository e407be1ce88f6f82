const GROUPS = '[role="radiogroup"], [role="tablist"]';
const CHOICES = '[role="radio"], [role="tab"]';
const CHOSEN = '[aria-checked="true"], [aria-selected="true"]';
const STEPS = new Map([
  ['ArrowLeft', -1],
  ['ArrowUp', -1],
  ['ArrowRight', 1],
  ['ArrowDown', 1],
]);

/** Tab stops once in every group of choices, at the chosen one. Arrows lead on from there, and Enter or Space chooses. */
export function followChoiceKeys(): () => void {
  const onTab = ({ key }: KeyboardEvent) => void (key === 'Tab' && leaveOneStop());
  document.addEventListener('keydown', onTab, { capture: true }); // captured, for text fields let no keys through
  const onArrow = (event: KeyboardEvent) => walk(event); // each open screen adds one, and the first acts
  document.addEventListener('keydown', onArrow);
  return () => {
    document.removeEventListener('keydown', onTab, { capture: true });
    document.removeEventListener('keydown', onArrow);
  };
}

const choicesIn = (group: Element) =>
  [...group.querySelectorAll<HTMLElement>(CHOICES)].filter((choice) => choice.tabIndex >= 0);

/** Leaves one stop in each group, only while the browser looks for the next: screen readers still find them all. */
function leaveOneStop() {
  const others = [...document.querySelectorAll(GROUPS)].flatMap((group) => {
    const choices = choicesIn(group);
    const left =
      choices.find((choice) => choice === document.activeElement) ??
      choices.find((choice) => choice.matches(CHOSEN)) ??
      choices[0];
    return choices.filter((choice) => choice !== left);
  });
  for (const choice of others) choice.tabIndex = -1;
  setTimeout(() => {
    for (const choice of others) choice.tabIndex = 0;
  });
}

function walk(event: KeyboardEvent) {
  const step = STEPS.get(event.key);
  const at = event.target instanceof Element ? event.target.closest<HTMLElement>(CHOICES) : null;
  const group = at?.closest(GROUPS);
  if (!step || !at || !group || event.defaultPrevented) return;
  event.preventDefault(); // or the page scrolls
  const choices = choicesIn(group);
  choices.at((choices.indexOf(at) + step) % choices.length)?.focus();
}
