/*
 * Shows the section and the card as they look on an Android phone, for two brands. `Phone` changes
 * the shared `device` object while its children are mounted and puts the old values back
 * afterwards.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { device } from '@/platform/device/device';
import { LookPage } from '@/testing/lookPage';
import { StayReachableCard } from './StayReachableCard';
import { StayReachableSection } from './StayReachableSection';

/** A phone whose maker has settings of its own. */
function Phone({ brand, children }: { brand: string; children: ReactNode }) {
  // Done in the state initializer because the children read `device` while they render; an effect
  // would come too late for them.
  const [restore] = useState(() => {
    const own = { ...device };
    Object.assign(device, { apiLevel: 35, brand });
    return () => void Object.assign(device, own);
  });
  useEffect(() => restore, [restore]);
  return children;
}

export const Section = () => (
  <Phone brand="Redmi">
    <LookPage>
      <StayReachableSection />
    </LookPage>
  </Phone>
);
Section.shortNames = /^Opens /; // they say where the chips lead

export const Prompt = () => (
  <Phone brand="Pixel">
    <StayReachableCard onClose={() => {}} />
  </Phone>
);
