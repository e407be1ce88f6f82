import { useEffect } from 'react';
import { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { travel, useMotion } from './useMotion';

/** A value that travels between 0 and 1 with the flag. `wasOn` tells where it begins. */
export function useTurn(isOn: boolean, wasOn = isOn): SharedValue<number> {
  const plan = useMotion();
  const target = isOn ? 1 : 0;
  const value = useSharedValue(wasOn ? 1 : 0);
  useEffect(() => value.set(travel(target, 'toggle', plan)), [target, plan]);
  return value;
}

/** The style of a toggle's knob, which moves right by the distance when it is on. */
export function useToggleThumb(isOn: boolean, distance: number) {
  const value = useTurn(isOn);
  return useAnimatedStyle(() => ({ transform: [{ translateX: value.get() * distance }] }));
}
