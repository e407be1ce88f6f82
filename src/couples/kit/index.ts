/**
 * The kit of the couple's room, from one place, for its screens and for those of other subjects inside it. The kit's own
 * files, and whatever stands outside the room, import one another directly: this file brings all of them along.
 */

export {
  IconBox,
  IconCalendar,
  IconDotsV,
  IconExport,
  IconForward,
  IconGift,
  IconHeartSmall,
  IconLeave,
  IconLink,
  IconPalette,
  IconPin,
  IconRewind,
  IconScreen,
  IconSearch,
  IconSpark,
  IconSync,
  IconTarget,
  IconTimer,
} from '@/ui/classic/icons';
export { OnThisDay } from '../room/OnThisDay';
export { partnerLine } from '../room/partnerLine';
export { RoomToast } from '../room/RoomToast';
export { useRoomToast } from '../room/useRoomToast';
export { SecretBubble } from '../secret/kit/SecretBubble';
export { SecretComposer } from '../secret/kit/SecretComposer';
export { SecretNote } from '../secret/kit/SecretNote';
export { BigPlay, PageScroll, PlayPauseGlyph } from '@/watch/kit/buttons';
export { SubtitlePicker, WatchWith } from '@/watch/kit/choices';
export { LinkField } from '@/watch/kit/LinkField';
export { ReactionLayer, ReactionRow } from '@/watch/kit/reactions';
export { SubtitleCue } from '@/watch/kit/SubtitleCue';
export { ControlTile, WatchStat } from '@/watch/kit/tiles';
export { WatchStage } from '@/watch/kit/WatchStage';
export { WatchPlan } from '@/watch/plans/WatchPlan';
export { PillAction, RoomButton, TextAction } from './buttons';
export { RoomCard, RoomEmphasis, RoomList, RoomSection } from './cards';
export { AnswerSwitch, HexSwatch, RoomSegments, RoomToggle } from './choices';
export { useCouplesInk } from './couplesInk';
export { RoomError, RoomNote, RoomSkeleton } from './feedback';
export { FieldKicker, RoomField } from './fields';
export { RoomBack, RoomCalls, RoomMore, RoomRound } from './headerButtons';
export { CentredHeader, RoomHeader, RoomHero, SubHeader } from './headers';
export { PhotoBox, ProgressLine, ProgressThumb, StripeBox } from './media';
export { PairHex, PairHexes } from './PairHex';
export { PLACES } from './places';
export { PlaceTabs } from './PlaceTabs';
export { kindGlyph, KindTile } from './plans/kindGlyph';
export { MonthCard } from './plans/MonthCard';
export { DateClock, DateTitle, GoingRow, IdeaThumb, IdeaTile, PickPill, PlaceLine, QuickAdd } from './plans/pieces';
export { memoryTile, roomSpace, roomType } from './plans/sizes';
export { RoomChip, RoomTag } from './RoomChip';
export { RoomBody, RoomScreen } from './RoomScreen';
export { RoomStage } from './RoomStage';
export { DashedAdd, IconSquare, MediaRow, RoomRow } from './rows';
