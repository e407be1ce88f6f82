import { Tabs } from 'expo-router';

/** The signed-in home: one tab for each of the places that people go back to. */
export function ShellLayout() {
  return (
    <Tabs
      screenOptions={{ headerShown: false, tabBarIconStyle: { display: 'none' }, tabBarLabelPosition: 'beside-icon' }}
    >
      <Tabs.Screen name="sky" options={{ title: 'Home' }} />
      <Tabs.Screen name="signals" options={{ title: 'Circles' }} />
      <Tabs.Screen name="us" options={{ title: 'Couples' }} />
      <Tabs.Screen name="you" options={{ title: 'You' }} />
      <Tabs.Screen name="shared" options={{ href: null }} />
    </Tabs>
  );
}
