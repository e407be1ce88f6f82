/*
 * Shows the parts of the onboarding forms with made-up data, as exported scenes that take no
 * props. The scrolling ones go through Page, which sets a scroll view inside a stage; the birthday
 * sheet and the cards sit on a stage directly. Code, birthday, permission choice and picked chip
 * live in local state, so those parts react when tried out, while the buttons do nothing.
 */
import { type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import type { Birthday } from '../birthdays/birthdayRules';
import { BirthdaySheet } from './BirthdaySheet';
import { CheckLine, PinPromise, RadioRow } from './choices';
import { ObField } from './fields';
import { EmailGlyph, IconTile, TileGlyph } from './glyphs';
import { GrantOn, GrantRow } from './grants';
import { CheckInCard, PartsCard } from './introCards';
import { ob } from './layout';
import { ObBirthdayField } from './ObBirthdayField';
import { ObCodeEntry } from './ObCodeEntry';
import { ObConsent } from './ObConsent';
import { ObStage, useObInsets } from './ObStage';
import { BackDisc, PrimaryPill, SecondaryPill, SmallPill, SmallPillLoading, TextLink } from './pills';
import { Foot, ObGlass } from './surfaces';
import { FixWords, ObBody, ObHeadline, ObNote, ObStrong } from './texts';
import { ProfileHex } from './you';

/**
 * For parts that require a handler but have nothing to do here.
 */
const none = () => {};

function Page({ mode, children }: { mode?: 'profile'; children: ReactNode }) {
  return (
    <ObStage mode={mode}>
      <Scroll>{children}</Scroll>
    </ObStage>
  );
}

/**
 * A component of its own, so that useObInsets is called inside the ObStage that Page renders and
 * not above it. flexGrow lets short content fill the screen, while long content still scrolls.
 */
function Scroll({ children }: { children: ReactNode }) {
  const { top } = useObInsets();
  return (
    <ScrollView contentContainerStyle={{ flexGrow: 1, paddingTop: top }} showsVerticalScrollIndicator={false}>
      {children}
    </ScrollView>
  );
}

/**
 * Puts states side by side: a field that takes the focus and one with an error, a rule met, open
 * and refused, a button working and one disabled. The fields get a defaultValue and no change
 * handler, so they keep their own text when typed in.
 */
export const SignIn = () => (
  <Page>
    <View style={ob.head}>
      <BackDisc onPress={none} />
      <View style={ob.afterHex}>
        <ObHeadline lead="Welcome" tail="back." />
        <ObBody>Sign in with your e-mail and password.</ObBody>
      </View>
    </View>
    <View style={ob.glassWrap}>
      <ObGlass>
        <View style={ob.fields}>
          <ObField label="Email" defaultValue="ada@velmora.test" ring />
          <ObField label="Password" secure defaultValue="evening-light" autoFocus ring />
          <TextLink label="Forgot password?" align="right" onPress={none} />
          <ObField label="New password" secure error defaultValue="short" />
        </View>
        <View style={ob.checks}>
          <CheckLine state="met" label="At least 8 characters" />
          <CheckLine state="open" label="A number" />
          <CheckLine state="refused" label="Not your old password" />
        </View>
      </ObGlass>
    </View>
    <Foot enter={2}>
      <ObNote error>That e-mail and password don’t match.</ObNote>
      <PrimaryPill label="Signing in…" working arrow onPress={none} />
      <PrimaryPill label="Sign in" arrow disabled onPress={none} />
      <SecondaryPill label="Continue with e-mail" icon={<EmailGlyph />} onPress={none} />
      <ObConsent />
    </Foot>
  </Page>
);

export const Code = () => {
  // Starts the first entry with four digits that can be edited. The second is fixed at eight
  // digits, with an error and a cooldown of 0, and has autoFocus off so that it doesn't compete
  // for the focus.
  const [code, setCode] = useState('1234');
  return (
    <Page>
      <View style={ob.headTall}>
        <IconTile>
          <TileGlyph kind="mail" />
        </IconTile>
        <View style={ob.afterHex}>
          <ObHeadline lead="Check your" tail="e-mail." size={36} />
          <ObBody>
            We sent a code to <ObStrong>ada@velmora.test</ObStrong>.
          </ObBody>
        </View>
      </View>
      <View style={ob.glassWrapTight}>
        <ObCodeEntry value={code} onChange={setCode} onSubmit={none} cooldown={42} onResend={none} />
        <ObCodeEntry
          value="12345678"
          error
          onChange={none}
          onSubmit={none}
          cooldown={0}
          onResend={none}
          autoFocus={false}
        />
      </View>
    </Page>
  );
};

export const Profile = () => {
  // Both birthday fields write to this state, but the second is always given null: it shows the
  // empty look, and a date picked in it appears in the first.
  const [birthday, setBirthday] = useState<Birthday | null>({ month: 6, day: 5, year: 1990 });
  return (
    <Page mode="profile">
      <View style={ob.centreProfile}>
        <ProfileHex letter="Ada" onPick={none} pickLabel="Add a picture, optional" />
        <View style={ob.afterHex}>
          <ObHeadline center size={30} lead="What should your people" tail="call you?" />
        </View>
      </View>
      <View style={ob.profileForm}>
        <ObGlass strong>
          <View style={ob.fields}>
            <ObField label="Name" placeholder="Your name" />
            <ObBirthdayField value={birthday} onChange={setBirthday} />
            <ObBirthdayField value={null} onChange={setBirthday} />
          </View>
        </ObGlass>
      </View>
    </Page>
  );
};

/**
 * With months counted from 1 this is 29 February 1991, a day which that year doesn't have. The
 * empty onChange keeps the value as it is.
 */
export const BirthdayPicker = () => (
  <ObStage mode="profile">
    <BirthdaySheet value={{ month: 2, day: 29, year: 1991 }} onChange={none} onClose={none} />
  </ObStage>
);

export const Grants = () => {
  // Holds the key of the chosen row, so two rows are never selected at once. The radio rows bring
  // 16 of padding at their sides, so the glass around them has 0; the permission rows bring none,
  // so theirs has 16.
  const [choice, setChoice] = useState('always');
  return (
    <Page>
      <View style={ob.glassWrapTight}>
        <ObGlass padding={{ v: 4, h: 0 }}>
          <View accessibilityRole="radiogroup">
            {['always', 'while'].map((key, index) => (
              <RadioRow
                key={key}
                rule={index > 0}
                selected={choice === key}
                title={key === 'always' ? 'Always' : 'Only while I use the app'}
                note="Your people see your neighbourhood, never your address."
                onPress={() => setChoice(key)}
              />
            ))}
          </View>
        </ObGlass>
        <PinPromise>Only the circles that you choose ever see it, and you can stop at any time.</PinPromise>
        <ObGlass padding={{ v: 4, h: 16 }}>
          <GrantRow kind="location" title="Location" note="To show your neighbourhood" on right={<GrantOn />} />
          <GrantRow
            kind="mic"
            title="Microphone"
            note="For calls"
            on={false}
            right={<SmallPill label="Allow" onPress={none} />}
          />
          <GrantRow kind="camera" title="Camera" note="For video" on={false} right={<SmallPillLoading />} />
          <GrantRow
            kind="notifications"
            title="Notifications"
            note="To hear from your people"
            on={false}
            right={<SmallPill outline label="Settings" onPress={none} />}
            last
          />
        </ObGlass>
        <ObGlass>
          <View style={ob.fixRow}>
            <FixWords title="Keep calls ringing" note="This phone may stop the app in the background." />
            <SmallPill label="Fix" onPress={none} />
          </View>
        </ObGlass>
      </View>
    </Page>
  );
};

/**
 * Key and label are the same word, so a picked key of Place matches the first chip.
 */
const parts = ['Place', 'Feeling', 'Activity', 'Battery'].map((label) => ({ key: label, label }));

export const Cards = () => {
  // Shared by both cards: picking Feeling marks it in each, while Activity or Battery leaves the
  // check-in without a mark, as it gets only the first two parts.
  const [picked, setPicked] = useState<string | null>('Place');
  return (
    <ObStage mode="story" photo="sofa">
      <View style={{ padding: 40, gap: 40 }}>
        <PartsCard parts={parts} picked={picked} onPick={setPicked} />
        <CheckInCard answers={parts.slice(0, 2)} picked={picked} onPick={setPicked} />
      </View>
    </ObStage>
  );
};

// Matches only names that open with exactly these words, the colon and the space after it
// included.
Profile.shortNames = /^Birthday, optional: /; // without the sign of the zodiac
