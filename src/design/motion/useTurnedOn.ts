import { useEffect, useRef } from 'react';

/** Acts each time the flag turns true while the component shows, so not when it is true at first. */
export function useTurnedOn(isOn: boolean, act: () => void) {
  const wasOn = useRef(isOn);
  useEffect(() => {
    if (isOn && !wasOn.current) act();
    wasOn.current = isOn;
  }, [isOn]);
}
