/*
 * Shows both legal texts on one page as two lists of sections that unfold, with the way to delete
 * the account below them. One key in LegalScreen says which section is open, across both lists, so
 * opening one closes the other wherever it stands. A press travels up from Section, which adds its
 * own view, through Document, which adds the key, to choose. There the place of the row is held
 * before the heights change.
 */
import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { reported } from '@/backend/client/report';
import { links } from '@/platform/device/links';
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
import { useHeldPlace } from './useHeldPlace';

/** The privacy policy and the terms of use. */
export function LegalScreen() {
  const router = useRouter();
  // The key of a section, or null when all are closed. It starts with one from the privacy policy,
  // whose keys have no prefix.
  const [open, setOpen] = useState<string | null>('collect');
  const scroll = useRef<ScrollView>(null);
  const hold = useHeldPlace(scroll);
  function choose(key: string, row: View | null) {
    hold(row); // the section that closes may be a long one above
    // A press on the open section closes it: with "collect" open, "collect" gives null and
    // "terms-changes" gives "terms-changes".
    setOpen(key === open ? null : key);
  }
  return (
    <Page title="Terms and privacy" scrollRef={scroll}>
      <HeroBox>
        <Para promise>
          We keep less than you think: your neighbourhood, your exact location only in a circle where you turn it on,
          and history for 30 days at most.
        </Para>
      </HeroBox>
      <Document
        title="Privacy policy"
        intro={INTRO}
        sections={SECTIONS}
        address={PRIVACY_URL}
        open={open}
        onChoose={choose}
      />
      <Document
        title="Terms of use"
        intro={TERMS_INTRO}
        sections={TERMS_SECTIONS}
        keyPrefix="terms-"
        address={TERMS_URL}
        open={open}
        onChoose={choose}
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

/**
 * A document keeps no state of its own. What is open comes from the page, and a press goes back to
 * it.
 */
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
  /**
   * The row is the view of the pressed section, or null when it is not mounted.
   */
  onChoose: (key: string, row: View | null) => void;
};

function Document({ title, intro, sections, keyPrefix = '', address, open, onChoose }: DocumentProps) {
  return (
    <>
      <SectionTitle>{title}</SectionTitle>
      <Gap h={10} />
      <Stack gap={16}>
        <Para>{intro}</Para>
        <Group>
          {sections.map((section) => {
            // The same id may stand in both texts. The prefix turns "changes" of the terms into
            // "terms-changes", so that one key cannot open a row in each.
            const key = keyPrefix + section.id;
            return <Section key={key} {...section} open={key === open} onToggle={(row) => onChoose(key, row)} />;
          })}
          <LinkRow
            label={address.replace(/^https?:\/\//, '')}
            onPress={() => void links.open(address).catch(reported('legal.open'))}
          />
        </Group>
      </Stack>
    </>
  );
}

type SectionProps = LegalSection & { open: boolean; onToggle: (row: View | null) => void };

function Section({ title, body, open, onToggle }: SectionProps) {
  // On the view around the whole section, title and text, so that the page gets something to
  // measure. It is read at the press, when the view is mounted.
  const row = useRef<View>(null);
  return (
    <View ref={row}>
      <AccordionRow title={title} body={body} open={open} onToggle={() => onToggle(row.current)} />
    </View>
  );
}
