/** The kit of the people and circle screens, from one place. Only those screens import it. */

/* oxlint-disable layers/only-down -- it stands above the subjects whose components it passes on */
export { BigCode } from '@/circles/codes/BigCode';
export { InviteCodeCard } from '@/circles/codes/InviteCodeCard';
export { useCodeActions } from '@/circles/codes/useCodeActions';
export { worksFor } from '@/circles/codes/worksFor';
export { LiveLocation } from '@/presence/sharing/LiveLocation';
/* oxlint-enable layers/only-down */
export { AskLink } from './AskLink';
export { EmphasisCard, GroupCard, Pair, PlainCard } from './cards';
export { CircleCard, circleTint } from './CircleCard';
export { CodeBoxes } from './CodeBoxes';
export { Face, FaceStack } from './Face';
export { Field } from './Field';
export {
  GActivity,
  GArrow,
  GBack,
  GBattery,
  GBirthday,
  GCall,
  GCallSmall,
  GCheck,
  GCheckIn,
  GChevron,
  GCopy,
  GGames,
  GMessage,
  GPerson,
  GPin,
  GPlus,
  GScan,
  GShare,
  GVideo,
} from './glyphs';
export { peopleGround } from './grounds';
export { destroyInk, onDeepInk } from './inks';
export { InviteBanner } from './InviteBanner';
export { CountBadge, CountdownPill, SentMark, SharingPill } from './marks';
export { PButton } from './PButton';
export { PeoplePage } from './PeoplePage';
export { personSheetStyle } from './personSheetStyle';
export { pgap } from './pgap';
export { PPill } from './PPill';
export { QrCard, QrPlace } from './QrCard';
export { RoundAction, RoundIcon } from './RoundButton';
export { Row } from './Row';
export { AdminTools, LoadingRows } from './rows';
export { ScanFrame } from './ScanFrame';
export { Segmented } from './Segmented';
export { BigName, CardBody, CodeText, FinePrint, Headline, PKicker, RowTag, Said, SectionTitle } from './texts';
export { ActionTile, QuickTile, StatusRow } from './tiles';
export { SmallToggle, ToggleRow } from './ToggleRow';
export { TopBar } from './TopBar';
