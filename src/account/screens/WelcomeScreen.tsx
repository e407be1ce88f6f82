/*
 * Chooses between the greeting and the story by a mark in storage, showing a bare dark stage until
 * that is read so that neither flashes up wrongly.
 */
import { useEffect, useState } from 'react';
import { storage } from '@/platform/kept/storage';
import { ObStage } from '../onboarding/ObStage';
import { recall } from '../rememberedFields';
import { Hello } from './Hello';
import { Story } from './Story';

const GREETED = 'velmora.onboarding.hello';

/** The front door. It greets whoever has never been here on this phone, once. */
export function WelcomeScreen() {
  const [isGreeted, setGreeted] = useState<boolean | null>(null);
  useEffect(() => void wasGreeted().then(setGreeted), []);
  if (isGreeted === null) return <ObStage dark />;
  if (isGreeted) return <Story />;
  return (
    <Hello
      onGo={() => {
        // Moving on does not wait for the write, and a failed write does not hold the person here.
        void storage.write(GREETED, '1').catch(() => {});
        setGreeted(true);
      }}
    />
  );
}

async function wasGreeted(): Promise<boolean> {
  // A failed read counts as no mark, and a remembered address still proves an earlier visit.
  const mark = await storage.read(GREETED).catch(() => null);
  return mark === '1' || (await recall('lastEmail')) !== null;
}
