// Everything that the screens of signing in and of the first steps draw with.
export { BackDisc, PrimaryPill, SecondaryPill, SmallPill, SmallPillLoading, TextLink } from './pills';
export { CheckInCard, PartsCard, YouCard } from './introCards';
export { CardLine, ProfileHex, YouHead } from './you';
export { CheckLine, PinPromise, RadioRow } from './choices';
export { EmailGlyph, GoogleGlyph, IconTile, LineGlyph, TileGlyph } from './glyphs';
export { FieldLabel, ObField, fieldBox } from './fields';
export { FixWords, ObBody, ObHeadline, ObNote, ObStrong, OT, ResendIn, StoryBody, StoryHint } from './texts';
export { Foot, ObGlass, StoryCard, TiltCard } from './surfaces';
export { Glow } from './Glow';
export { GrantOn, GrantRow } from './grants';
export { HALO_SHOTS, OB_PHOTOS } from './photos';
export {
  ObArrow,
  ObBattery,
  ObBell,
  ObCamera,
  ObChevronBack,
  ObEye,
  ObHeart,
  ObLock,
  ObMail,
  ObMarkDot,
  ObMic,
  ObMinus,
  ObPin,
  ObPlus,
  ObShield,
  ObTick,
} from './icons';
export { MarkHex } from './MarkHex';
export { ObBirthdayField } from './ObBirthdayField';
export { ObCodeBoxes } from './ObCodeBoxes';
export { ObCodeEntry } from './ObCodeEntry';
export { ObConsent } from './ObConsent';
export { ObStage, useObInsets } from './ObStage';
export { StoryBars } from './StoryBars';
export { WelcomeHalo } from './WelcomeHalo';
export { errInk, ink, lightInk, link, quietAlpha } from './inks';
export { ob } from './layout';
export { SplashFrame } from './SplashFrame';
