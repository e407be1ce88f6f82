import { useRouter } from 'expo-router';
import { useState } from 'react';
import { report } from '@/backend/client/report';
import { links } from '@/platform/links';
import { AccordionRow } from '@/ui/dev2/settings/AccordionRow';
import { IconBin } from '@/ui/dev2/settings/icons';
import { LinkRow } from '@/ui/dev2/settings/LinkRow';
import { Page } from '@/ui/dev2/settings/Page';
import { Row } from '@/ui/dev2/settings/Row';
import { Gap, Stack } from '@/ui/dev2/settings/spacing';
import { Group, HeroBox } from '@/ui/dev2/settings/surfaces';
import { Foot, Para, SectionTitle } from '@/ui/dev2/settings/texts';
import type { LegalSection } from '../legal/legalSection';
import { REVIEWED } from '../legal/legalSettings';
import { INTRO, SECTIONS } from '../legal/privacyPolicy';
import { TERMS_INTRO, TERMS_SECTIONS } from '../legal/termsOfUse';
import { PRIVACY_URL, TERMS_URL } from '../site';

/** The privacy policy and the terms of use. */
export function LegalScreen() {
  const router = useRouter();
  const [open, setOpen] = useState<string | null>('collect');
  const choice = { open, onChoose: (key: string) => setOpen(key === open ? null : key) };
  return (
    <Page title="Terms and privacy">
      <HeroBox>
        <Para promise>
          We keep less than you think: your neighbourhood, your exact location only in a circle where you turn it on,
          and history for 30 days at most.
        </Para>
      </HeroBox>
      <Document title="Privacy policy" intro={INTRO} sections={SECTIONS} address={PRIVACY_URL} {...choice} />
      <Document
        title="Terms of use"
        intro={TERMS_INTRO}
        sections={TERMS_SECTIONS}
        keyPrefix="terms-"
        address={TERMS_URL}
        {...choice}
      />
      <Gap h={28} />
      <Group>
        <Row
          icon={IconBin}
          title="Delete your account"
          sub="Everything, including what you wrote"
          danger
          chevron={false}
          onPress={() => router.push('/delete-account')}
        />
      </Group>
      <Foot>Velmora 1.0 · {REVIEWED}</Foot>
    </Page>
  );
}

type DocumentProps = {
  title: string;
  intro: string;
  sections: readonly LegalSection[];
  /** Tells its sections from those of another document on the page. */
  keyPrefix?: string;
  /** Of the same text on the web site. */
  address: string;
  /** The key of the section that shows its text, on the whole page. */
  open: string | null;
  onChoose: (key: string) => void;
};

function Document({ title, intro, sections, keyPrefix = '', address, open, onChoose }: DocumentProps) {
  return (
    <>
      <SectionTitle>{title}</SectionTitle>
      <Gap h={10} />
      <Stack gap={16}>
        <Para>{intro}</Para>
        <Group>
          {sections.map(({ id, title: name, body }) => {
            const key = keyPrefix + id;
            return (
              <AccordionRow key={key} title={name} body={body} open={key === open} onToggle={() => onChoose(key)} />
            );
          })}
          <LinkRow
            label={address.replace(/^https?:\/\//, '')}
            onPress={() => void links.open(address).catch((error: unknown) => report(error, 'legal.open'))}
          />
        </Group>
      </Stack>
    </>
  );
}
