/**
 * The second design system for screens, from one place. Only screens import it, and neither those of the shell nor the
 * home screens: it brings along more than they need. A file that needs an equal name of another kit as well names the
 * kit in the import.
 */

/* oxlint-disable layers/only-down -- it stands above the subjects whose components it passes on */

export { Bubble } from '@/conversation/base/Bubble';
export { ChatRow } from '@/conversation/unused/dev2/ChatRow';
export { CheckinCard } from '@/conversation/unused/dev2/CheckinCard';
export { Composer } from '@/conversation/unused/dev2/Composer';
export { DayPill } from '@/conversation/unused/dev2/DayPill';
export { SystemLine } from '@/conversation/base/SystemLine';
export { VoiceBubble } from '@/conversation/base/VoiceBubble';
export { Waveform } from '@/conversation/base/Waveform';
export { barsFrom } from '@/conversation/base/barsFrom';
export {
  AlongPath,
  AnswerFeedback,
  Ascend,
  Breathe,
  canSend,
  CountRoll,
  dampingRatio,
  dashArray,
  dashOffsetAt,
  DrawnTick,
  Drift,
  driftFor,
  easing,
  ENERGY,
  EnergyRim,
  energyTime,
  Enter,
  enterAt,
  FillBar,
  FlashAt,
  Grow,
  LiquidRing,
  MessageFlash,
  MessageIn,
  MotionList,
  motionPlan,
  MotionRow,
  motionTokens,
  nextButtonState,
  polylineLength,
  polylinePath,
  Press,
  PrismEdge,
  PrismHex,
  Pulse,
  PulseAt,
  PulseRings,
  Rise,
  RISE_MS,
  RunLight,
  settleMs,
  Shimmer,
  staggerOf,
  StateMark,
  Swap,
  timed,
  travel,
  TurningArc,
  useAnswerFeedback,
  useAwake,
  useButtonRun,
  useFreshIds,
  useLoopClock,
  useMotion,
  usePopValue,
  usePress,
  useReduceMotion,
  useSelectPop,
  useShakeOn,
  useSheetMotion,
  useSlidingPill,
  useSlidingUnderline,
  useStagger,
  useToggleThumb,
  useTurn,
  windowArriving,
  windowAt,
} from '@/design/motion';
export { Hex, RingedHex } from '@/design/shapes/Hex';
export { HEX_RATIO, hexHeight, hexPoints, ringFor } from '@/design/shapes/hexagon';
export { HexStack } from '@/design/shapes/HexStack';
export { StatusDot } from '@/design/shapes/StatusDot';
export { BLUR_METHOD, BlurStage, useBlurTarget } from '@/design/theme/BlurStage';
export { Dev2Scope, useDev2, useDev2Garnet } from '@/design/theme/Dev2Scope';
export { gradient } from '@/design/tokens/dev2Gradients';
export { dev2Accent, dev2Palette, garnetPalette } from '@/design/tokens/dev2Palette';
export { dev2Tone, feelingColour, FEELINGS, toneName, toneRing } from '@/design/tokens/dev2People';
export { loop, ORB_OPEN_DIM, radius, size, space, STRIPE_TILE } from '@/design/tokens/dev2Scales';
export { darkRgba, mix, rgba } from '@/design/tokens/dev2Shades';
export { shadow } from '@/design/tokens/dev2Shadows';
export { type } from '@/design/tokens/dev2Type';
export { DEV2_AYO as ayo } from '@/design/tokens/gameColours';
export { DText } from '@/design/type/DText';
export { faceOf } from '@/design/type/face';
export { Kicker, SectionHead, SplitHeadline } from '@/design/type/headings';
export { Banner } from '@/presence/home/kit/Banner';
export { BatteryGlyph } from '@/presence/home/kit/BatteryGlyph';
export { MomentTile } from '@/presence/home/kit/MomentTile';
export { PresenceCard } from '@/presence/home/kit/PresenceCard';
export { RingField } from '@/presence/home/kit/RingField';
export { placeRing, radiusFor, RING_LABELS, RING_RADII } from '@/presence/home/kit/ringPlaces';
export { StatStrip } from '@/presence/home/kit/StatStrip';
export { TAB_BAR_CLEARANCE, useTabBarClearance, useTabBarLift } from '@/ui/dev2/tabBar/clearance';
export { LabelTabBar } from '@/ui/dev2/tabBar/LabelTabBar';
export { PillTabBar } from '@/ui/dev2/tabBar/PillTabBar';
export { TabBar } from '@/ui/dev2/tabBar/TabBar';
export { Accordion } from './Accordion';
export { AddTile } from './AddTile';
export { Badge } from './Badge';
export { Button } from './Button';
export { Calendar } from './Calendar';
export { CallControls } from './CallControls';
export { Card, DashedRow, GlassCard, WashCard } from './cards';
export { CheckCell } from './CheckCell';
export { RadioCheck } from './checks';
export { Chip } from './Chip';
export { CodeBoxes } from './CodeBoxes';
export { CodeCard } from './CodeCard';
export { FeelingChip } from './FeelingChip';
export { FeelingTile } from './FeelingTile';
export { HeaderAura, HomeHeaderGround, ScreenAmbient } from './grounds';
export { EmphasisCard, HeroCard } from './heroCards';
export { IconAction } from './IconAction';
export { BackButton, IconButton } from './IconButton';
export {
  IconBack,
  IconBell,
  IconBubble,
  IconCamera,
  IconChat,
  IconCheck,
  IconChevron,
  IconChevronDown,
  IconCircles,
  IconClose,
  IconCopy,
  IconDoubleTick,
  IconEnterCode,
  IconEye,
  IconFlame,
  IconFlip,
  IconGear,
  IconHangUp,
  IconHeart,
  IconHome,
  IconJoin,
  IconKey,
  IconLock,
  IconMap,
  IconMic,
  IconMicOff,
  IconMoon,
  IconMore,
  IconPause,
  IconPerson,
  IconPhone,
  IconPlay,
  IconPlus,
  IconQr,
  IconScan,
  IconSend,
  IconShareUp,
  IconSpeaker,
  IconSpeakerOff,
  IconStar,
  IconSun,
  IconVideo,
  IconWifiOff,
} from './icons';
export { Input } from './Input';
export { ListGroup } from './ListGroup';
export { ListRow } from './ListRow';
export { LIVE_EMOJI_NAMES, liveEmojiFor } from './liveEmoji/emojiTable';
export { LiveEmoji } from './liveEmoji/LiveEmoji';
export { LiveEmojiKit } from './liveEmoji/LiveEmojiKit';
export { LIVE_EMOJI } from './liveEmoji/liveEmojiSet';
export { MoreMenu } from './MoreMenu';
export { LiveChip, PersonChip } from './PersonChip';
export { PhotoGround } from './PhotoGround';
export { ProgressRing } from './ProgressRing';
export { QuickChips } from './QuickChips';
export { SegmentedGlass, SegmentedPlain } from './Segmented';
export { Sheet } from './Sheet';
export { SheetScroll } from './SheetScroll';
export { Stripes } from './Stripes';
export { Toggle } from './Toggle';
export { RoomTabs, UnderlineTabs } from './UnderlineTabs';
